import { useEffect, useEffectEvent, useRef } from 'react'
import style from './match-card.module.css'

interface Props {
  address: string
  isMuted: boolean
  isPaused: boolean
  /** False again once it is gone. */
  onPlaying(isPlaying: boolean): void
  /** To its end, for the first time. */
  onWatched(): void
}

/** In s. Until then the advisor only says hello. */
const beginning = 5.3

/** Plays an introduction over and over. One that can't be loaded is never seen. */
export function IntroVideo({ address, isMuted, isPaused, onPlaying, onWatched }: Props) {
  const video = useRef<HTMLVideoElement>(null)
  const isWatched = useRef(false)
  const leave = useEffectEvent(() => onPlaying(false))
  useEffect(() => {
    const element = video.current!
    return () => {
      leave()
      // Otherwise it goes on loading.
      element.removeAttribute('src')
      element.load()
    }
  }, [])

  useEffect(() => {
    if (isPaused) video.current!.pause()
    else playIfAllowed(video.current!)
  }, [isPaused])

  const rewind = () => {
    const element = video.current!
    element.currentTime = element.duration > beginning ? beginning : 0
    if (!isPaused) playIfAllowed(element)
  }
  return (
    <video
      ref={video}
      className={style.video}
      src={address}
      muted={isMuted}
      playsInline
      onLoadedMetadata={rewind}
      onPlaying={() => onPlaying(true)}
      onEnded={() => {
        rewind()
        if (isWatched.current) return
        isWatched.current = true
        onWatched()
      }}
    >
      <track kind="captions" />
    </video>
  )
}

/** Phones that save power refuse. */
const playIfAllowed = (video: HTMLVideoElement) => void video.play().catch(() => {})
