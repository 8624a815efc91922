import { Button } from '#ui/controls/button.tsx'
import style from './page-numbers.module.css'

interface Place {
  /** From 1. */
  readonly pageIndex: number
  readonly pageSize: number
  /** Of the rows on all pages. */
  readonly totalCount: number
  readonly hasNextPage: boolean
}

interface Props {
  place: Place
  /** For screen readers, such as "Pages of reviews". */
  label: string
  onPage(page: number): void
}

/** Tells which rows of a list are in sight, and leads to its other pages. */
export function PageNumbers({ place, label, onPage }: Props) {
  const { pageIndex, hasNextPage } = place
  const { lowBound, highBound, pages } = placeOf(place)
  if (pages.length === 0) return null
  return (
    <>
      <p className={style.place}>
        Showing {lowBound} to {highBound}
      </p>
      <nav className={style.pages} aria-label={label}>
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

/** Where a page stands among the others, and up to five pages around it to go to. */
export function placeOf({ pageIndex, pageSize, totalCount }: Place) {
  const last = Math.ceil(totalCount / pageSize)
  const first = Math.min(Math.max(pageIndex - 2, 1), Math.max(1, last - 4))
  return {
    lowBound: (pageIndex - 1) * pageSize + 1,
    highBound: Math.min(pageIndex * pageSize, totalCount),
    pages: Array.from({ length: Math.min(5, last) }, (_, i) => first + i),
  }
}
