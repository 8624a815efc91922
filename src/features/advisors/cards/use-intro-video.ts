import { type OneShot, type Stateful, useReactions } from '#core/controller/index.ts'
import { useNavigation } from '#core/navigation/index.ts'
import type { AdvisorDetailAnalytics } from '#data/video-analytics.ts'

/** Opens the player for an advisor's video when the controller asks for it. */
export function useIntroVideo(
  controller: Stateful<{ readonly navigateToVideoPlayer: OneShot<AdvisorDetailAnalytics> | null }>,
) {
  const navigation = useNavigation()
  useReactions(controller, ({ navigateToVideoPlayer }) => {
    const video = navigateToVideoPlayer?.take()
    if (!video?.videoUrl) return
    const extra = { videoPlayerScreenVideoUrlKey: video.videoUrl, videoPlayerPropertiesKey: video }
    void navigation.pushNamedRoute('VideoPlayerScreen', { extra })
  })
}
