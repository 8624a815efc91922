import type { Ref } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import type { Data, HighlightedReview, Strengths } from '#data/models/listing.ts'
import { Review } from '#data/models/listing-reviews.ts'
import { Picture } from '#ui/layout/picture.tsx'
import { ExpandableText } from '#ui/motion/expandable-text.tsx'
import { localized } from '#ui/web/addresses.ts'
import type { ListingReviewsController } from './listing-reviews-controller.ts'
import style from './profile-texts.module.css'
import { ReviewItem } from './review-item.tsx'
import { ReviewsPager } from './reviews-pager.tsx'

/** What customers endorse, and what the advisor writes. */
export const ProfileTexts = ({ profile, onLearnMore }: { profile: Data; onLearnMore(): void }) => (
  <>
    {!!profile.strengths?.length && <EndorsedStrengths strengths={profile.strengths} onLearnMore={onLearnMore} />}
    <ProfileText title="About Me" imageUrl={profile.backgroundPictureUrl} text={profile.background} />
    <ProfileText title="My Approach To Topics" imageUrl={profile.approachPictureUrl} text={profile.approach} />
  </>
)

interface TextProps {
  title: string
  imageUrl: string | null
  text: string | null
}

const ProfileText = ({ title, imageUrl, text }: TextProps) =>
  text && (
    <section className={style.text}>
      <Picture src={imageUrl} instead={null} loading="lazy" />
      <h2>{title}</h2>
      <ExpandableText text={text} isLink />
    </section>
  )

const meaningOfStrengths =
  '/hc/en-us/articles/360053005994-Leaving-Feedback-for-Advisors#What_does_each_Endorsed_Strength_mean'

function EndorsedStrengths({ strengths, onLearnMore }: { strengths: readonly Strengths[]; onLearnMore(): void }) {
  const navigation = useNavigation()
  const learnMore = () => {
    onLearnMore()
    const { help } = services.get(appConfig).links
    const url = URL.canParse(meaningOfStrengths, help) ? new URL(meaningOfStrengths, help).href : help
    void navigation.pushNamedRoute('webViewParent', { extra: { title: 'Endorsed Strengths', url } })
  }
  return (
    <section className={style.strengths}>
      <h2>Endorsed Strengths</h2>
      <ul>
        {strengths.map(({ item, count }) => (
          <li key={item}>
            {item?.toUpperCase()} • {count ?? 0}
          </li>
        ))}
      </ul>
      <button type="button" onClick={learnMore}>
        Learn More
      </button>
    </section>
  )
}

interface HighlightProps {
  review: HighlightedReview | undefined
  onExpand(): void
  ref: Ref<HTMLDivElement>
}

export function HighlightedReviewSection({ review, onExpand, ref }: HighlightProps) {
  if (!review) return null
  const { date, customerName, rating, comment, conversationType } = review
  const whole = new Review({
    feedbackDate: date,
    ratedByUserName: customerName,
    rating: rating && Math.trunc(rating),
    comment,
    type: conversationType,
  })
  return (
    <section ref={ref} className={style.highlight}>
      <div>
        <h2>Highlighted Review</h2>
        <ReviewItem review={whole} isExpandable onExpandedChange={(isExpanded) => isExpanded && onExpand()} />
      </div>
    </section>
  )
}

interface RatingsProps {
  profile: Data
  reviews: ListingReviewsController
  /** The customer goes to another page of reviews. */
  onPage(): void
  ref: Ref<HTMLDivElement>
}

export function RatingsBlock({ profile, reviews, onPage, ref }: RatingsProps) {
  const navigation = useNavigation()
  const learnMore = () => {
    const url = localized(services.get(appConfig).links.leavingFeedback)
    void navigation.pushNamedRoute('webViewParent', { extra: { title: 'Leaving Feedback for Advisors', url } })
  }
  return (
    <section className={style.ratings}>
      {profile.reviewCount > 0 && (
        <ReviewsPager
          ref={ref}
          starRating={profile.starRating}
          reviewCount={profile.reviewCount}
          reviews={reviews}
          onPage={onPage}
        />
      )}
      <button type="button" className={style.learn} onClick={learnMore}>
        Learn More about Ratings & Reviews
      </button>
      <p className={style.category}>
        Category: <b>{profile.categoryName}</b>
      </p>
    </section>
  )
}
