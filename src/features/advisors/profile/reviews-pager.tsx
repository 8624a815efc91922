import type { Ref } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import type { ListingFeedbacks } from '#data/models/listing-reviews.ts'
import { Button } from '#ui/controls/button.tsx'
import { StarView } from '#ui/controls/stars.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { decimalText } from '../cards/card-texts.ts'
import { type ListingReviewsController, placeOf } from './listing-reviews-controller.ts'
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
      <h2 className={style.heading}>My Ratings and Reviews</h2>
      <p className={style.rating}>
        {decimalText(starRating)}
        <StarView rating={5} />
        <span>({reviewCount})</span>
      </p>
      {failedPage !== null && (
        <div className={style.failed}>
          <RetryLine message="The reviews couldn’t be loaded." onRetry={() => load(failedPage)} />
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
      {listingFeedbacks && <Pages place={listingFeedbacks} onPage={goTo} />}
    </div>
  )
}

function Pages({ place, onPage }: { place: ListingFeedbacks; onPage(page: number): void }) {
  const { pageIndex, hasNextPage } = place
  const { lowBound, highBound, pages } = placeOf(place)
  if (pages.length === 0) return null
  return (
    <>
      <p className={style.place}>
        Showing {lowBound} to {highBound}
      </p>
      <nav className={style.pages} aria-label="Pages of reviews">
        <Button kind="text" disabled={pageIndex < 2} onClick={() => onPage(pageIndex - 1)}>
          Prev
        </Button>
        <ol>
          {pages.map((page) => (
            <li key={page}>
              <button type="button" aria-current={page === pageIndex ? 'page' : undefined} onClick={() => onPage(page)}>
                {page}
              </button>
            </li>
          ))}
        </ol>
        <Button kind="text" disabled={!hasNextPage} onClick={() => onPage(pageIndex + 1)}>
          Next
        </Button>
      </nav>
    </>
  )
}
