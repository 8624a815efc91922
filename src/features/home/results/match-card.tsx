import star from '@material-symbols/svg-400/rounded/star.svg?raw'
import soundOff from '@material-symbols/svg-400/rounded/volume_off.svg?raw'
import soundOn from '@material-symbols/svg-400/rounded/volume_up.svg?raw'
import { useState } from 'react'
import green from '#assets/pictures/lotus-green.svg'
import purple from '#assets/pictures/lotus-purple.svg'
import { useIsInSight } from '#core/controller/index.ts'
import type { Listing } from '#data/models/listing.ts'
import {
  AdvisorAvatar,
  capitaliseName,
  countText,
  decimalText,
  priceOf,
  StatusDot,
  shortPriceText,
} from '#features/advisors/index.ts'
import { InfoChip } from '#ui/controls/chips.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { IntroVideo } from './intro-video.tsx'
import style from './match-card.module.css'

export type VideoStep = 'begun' | 'watched' | undefined

interface Props {
  listing: Listing
  /** An offer that counts with many advisors, or nothing. */
  offerTitle: string
  /** The ground where there is no video. */
  isGreen: boolean
  /** Stands in the middle. Only there a video plays. */
  isFocused: boolean
  /** Something lies over the card. */
  isCovered: boolean
  onOpen(atReviews: boolean): void
  onVideo(step: VideoStep): void
}

/** An advisor who fits, with their video. */
export function MatchCard({ listing, offerTitle, isGreen, isFocused, isCovered, onOpen, onVideo }: Props) {
  const { advisor, introVideo, picture, status, title, averageRating, lifetimeTransactionCount } = listing
  const isInSight = useIsInSight()
  const [isPlaying, setPlaying] = useState(false)
  const [isMuted, setMuted] = useState(true)
  const hasVideo = !!introVideo && isFocused
  const isFilm = hasVideo && isPlaying
  const name = capitaliseName(advisor?.name)
  const { offer } = priceOf(listing, offerTitle)
  const price = shortPriceText(listing.pricePerMinute)
  const rating = averageRating === null ? '-' : decimalText(averageRating)
  return (
    <article className={style.card} data-film={isFilm}>
      <img className={style.ground} src={isGreen ? green : purple} alt="" />
      {hasVideo && (
        <IntroVideo
          address={introVideo}
          isMuted={isMuted}
          isPaused={isCovered || !isInSight}
          onPlaying={(isPlaying) => {
            setPlaying(isPlaying)
            if (isPlaying) onVideo('begun')
          }}
          onWatched={() => onVideo('watched')}
        />
      )}
      <div className={style.about}>
        <div className={style.row}>
          {!isFilm && <AdvisorAvatar pictureUrl={picture} diameter={66} />}
          <div className={style.tools}>
            <button type="button" aria-label={`${rating} stars, reviews`} onClick={() => onOpen(true)}>
              <Icon svg={star} size={20} />
              {rating}
            </button>
            {isFilm && (
              <button type="button" aria-label={isMuted ? 'Sound on' : 'Sound off'} onClick={() => setMuted(!isMuted)}>
                <Icon svg={isMuted ? soundOff : soundOn} size={20} />
              </button>
            )}
          </div>
        </div>
        <h2 className={style.name}>
          {status && <StatusDot status={status} size={16} />}
          <button type="button" onClick={() => onOpen(false)}>
            {name || 'Advisor'}
          </button>
        </h2>
        {!isFilm && title && <p className={style.text}>{title}</p>}
        <InfoChip
          text={`${countText(lifetimeTransactionCount)} readings since ${advisor?.dateOfJoin?.slice(0, 4) ?? ''}`}
          color="var(--brand-green)"
        />
        {(offer || price) && (
          <InfoChip text={offer || price} struckText={offer ? price : ''} color="var(--accent-purple)" />
        )}
      </div>
    </article>
  )
}
