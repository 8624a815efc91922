import type { Ref } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { StarView } from '#ui/controls/stars.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { PageNumbers } from '#ui/lists/page-numbers.tsx'
import { decimalText } from '../cards/card-texts.ts'
import type { ListingReviewsController } from './listing-reviews-controller.ts'
import { ReviewItem } from './review-item.tsx'
import style from './reviews-pager.module.css'

interface Props {
  starRating: number
  reviewCount: number
  reviews: ListingReviewsController
  /** The customer goes to another page. */
  onPage(): void
  ref: Ref<HTMLDivElement>
}

export function ReviewsPager({ starRating, reviewCount, reviews, onPage, ref }: Props) {
  const { isLoading, listingFeedbacks, failedPage } = useScreenState(reviews)
  if (!listingFeedbacks && failedPage === null) return null

  const load = (page: number) => reviews.add({ type: 'goToPage', page })
  const goTo = (page: number) => {
    if (isLoading) return
    load(page)
    onPage()
  }
  return (
    <div ref={ref} className={style.pager} aria-busy={isLoading}>
      <h2 className={style.heading} tabIndex={-1}>
        My Ratings and Reviews
      </h2>
      <p className={style.rating}>
        {decimalText(starRating)}
        <StarView rating={5} />
        <span>({reviewCount})</span>
      </p>
      {failedPage !== null && (
        <div className={style.failed}>
          <RetryLine
            message="The reviews couldn’t be loaded."
            isRetrying={isLoading}
            onRetry={() => load(failedPage)}
          />
        </div>
      )}
      {listingFeedbacks && (
        <ul className={style.reviews}>
          {listingFeedbacks.feedbacks?.map((review, i) => (
            <li key={review.activityId ?? i}>
              <ReviewItem review={review} />
            </li>
          ))}
        </ul>
      )}
      {listingFeedbacks && <PageNumbers place={listingFeedbacks} label="Pages of reviews" onPage={goTo} />}
    </div>
  )
}
