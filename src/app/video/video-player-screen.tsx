import { useRef } from 'react'
import { analytics } from '#core/analytics/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useNavigation, usePage } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { videoAnalyticsProperties } from '#data/video-analytics.ts'
import { VideoPlayer, type VideoPlayerHandle } from '#ui/video/video-player.tsx'

/** An advisor's introduction. */
export default function VideoPlayerScreen() {
  const { videoPlayerScreenVideoUrlKey: url, videoPlayerPropertiesKey: video } = usePage('VideoPlayerScreen').extra
  const navigation = useNavigation()
  const player = useRef<VideoPlayerHandle>(null)

  const report = (event: string, times: Record<string, number>) =>
    services.get(analytics).trackEvent(event, { ...videoAnalyticsProperties(video, phone.name), ...times })

  useBackHandler(() => {
    const progress = player.current?.progress()
    // The blank belongs to the name that the reports know.
    if (progress) report('Video Exited ', { video_duration: progress.duration, watch_duration: progress.watched })
    return true
  })

  return (
    <VideoPlayer
      ref={player}
      url={url}
      onPlayed={(duration) => report('Video Played', { video_duration: duration })}
      onWatched={(duration) => report('Video Watched', { video_duration: duration })}
      onClose={() => void navigation.back()}
    />
  )
}
