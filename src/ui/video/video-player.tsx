import videocamOff from '@material-symbols/svg-400/rounded/videocam_off.svg?raw'
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react'
import { useIsInSight } from '#core/controller/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import { useReconnection } from '#ui/notices/index.ts'
import style from './video-player.module.css'

export interface VideoPlayerHandle {
  /** How far the customer has come, in seconds; nothing before the video is there. */
  progress(): { duration: number; watched: number } | undefined
}

interface Props {
  url: string
  /** The video is there and plays. It lasts so many seconds. */
  onPlayed?(duration: number): void
  /** It has played to its end. */
  onWatched?(duration: number): void
  onClose(): void
  ref?: Ref<VideoPlayerHandle>
}

/** Fills a page with a video, which has some seconds to load. */
export function VideoPlayer({ url, onPlayed, onWatched, onClose, ref }: Props) {
  const video = useRef<HTMLVideoElement>(null)
  const [status, setStatus] = useState<'loading' | 'playing' | 'failed'>('loading')
  const isInSight = useIsInSight()

  const fail = (reason: string) => {
    console.info(`Video failed to load: ${reason}`)
    setStatus('failed')
  }
  const giveUp = useEffectEvent(() => fail('Timeout'))
  useEffect(() => {
    if (status !== 'loading') return
    const timer = setTimeout(() => giveUp(), 8000)
    return () => clearTimeout(timer)
  }, [status])

  // Without a customer who has just tapped, a browser may refuse to play: then the button of the video waits for the tap.
  useEffect(() => {
    if (status !== 'playing') return
    if (isInSight) video.current!.play().catch(() => {})
    else video.current!.pause()
  }, [status, isInSight])

  const hasFailed = status === 'failed'
  useReconnection(() => hasFailed && setStatus('loading'))
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try has an element of its own
  useEffect(() => (video.current ? turnInFullScreen(video.current) : undefined), [hasFailed])

  useImperativeHandle(ref, () => ({
    progress() {
      const element = video.current
      if (!element?.readyState) return
      return { duration: Math.floor(element.duration), watched: Math.floor(element.currentTime) }
    },
  }))

  if (hasFailed)
    return (
      <div className={style.unavailable}>
        <Icon svg={videocamOff} size={65} />
        <h1>Video Unavailable</h1>
        <p>Please try again later.</p>
        <Button onClick={onClose}>Go back</Button>
      </div>
    )
  return (
    <div className={style.player}>
      <h1 className={style.title}>Video</h1>
      {/* biome-ignore lint/a11y/useMediaCaption: advisors introduce themselves without */}
      <video
        ref={video}
        src={url}
        hidden={status === 'loading'}
        controls
        playsInline
        onLoadedMetadata={({ currentTarget }) => {
          setStatus('playing')
          onPlayed?.(Math.floor(currentTarget.duration))
        }}
        onEnded={({ currentTarget }) => onWatched?.(Math.floor(currentTarget.duration))}
        onError={({ currentTarget }) => fail(currentTarget.error?.message || 'Video controller has error')}
      />
      {status === 'loading' && <ProgressRing label="Loading the video" />}
      <CloseButton className={style.close} size={32} onClick={onClose} />
    </div>
  )
}

/** The app stands upright. A video that fills the screen may be turned. */
function turnInFullScreen(video: HTMLVideoElement) {
  const orientation = screen.orientation as ScreenOrientation & { lock?(orientation: 'any'): Promise<void> }
  const turn = () => {
    if (document.fullscreenElement) orientation.lock?.('any').catch(() => {})
    else orientation.unlock()
  }
  video.addEventListener('fullscreenchange', turn)
  return () => video.removeEventListener('fullscreenchange', turn)
}
