import { equal } from '#core/values/index.ts'

export interface PageOfRows<Row> {
  readonly rows: readonly Row[]
  /** Of all pages. Leave it out where nobody tells: then a full page counts as one that others follow. */
  readonly totalCount?: number
}

type Edit<Row> = (rows: readonly Row[]) => readonly Row[]

/**
 * The rows of a screen, loaded page by page while single ones change and all are loaded anew. No row stands there twice,
 * and a change that comes while a page is on its way is still there after it. Only the newest load counts: the others
 * answer false, also when they fail.
 */
export class Pager<Row> {
  rows: readonly Row[] = []
  totalCount = 0
  hasMore = false
  #pages = 1
  /** With the one on its way. */
  #wantedPages = 1
  #newest = 0
  /** What has changed since the newest load began: its reply may not know it yet. */
  #edits: readonly Edit<Row>[] = []
  /** Rows were taken out, so those of later pages have moved up. */
  #hasGap = false
  /** They were to be loaded anew, which has failed or is under way. */
  #isOutdated = false

  /** Pages count from 1. The first one may be asked for with room for several. */
  constructor(
    private readonly fetchPage: (pageNumber: number, limit: number) => Promise<PageOfRows<Row>>,
    private readonly keyOf: (row: Row) => unknown,
    private readonly pageSize = 20,
  ) {}

  /** Of pages. */
  get count() {
    return this.#pages
  }

  /** Loads the pages that are there anew, at least the first one. */
  reload(): Promise<boolean> {
    return this.#load(1, this.#wantedPages * this.pageSize)
  }

  /** The same for whoever comes back. Mostly no rows have come or gone, and the first page is all that is asked for. */
  catchUp(): Promise<boolean> {
    return this.#load(1, this.#wantedPages * this.pageSize, this.#fetchNews)
  }

  loadMore(): Promise<boolean> {
    this.#wantedPages = this.#pages + 1
    return this.#hasGap || this.#isOutdated ? this.reload() : this.#load(this.#wantedPages, this.pageSize)
  }

  /** Forgets all, also what is on its way. */
  clear() {
    this.#newest++
    this.#pages = this.#wantedPages = 1
    this.#hasGap = this.#isOutdated = this.hasMore = false
    this.rows = []
    this.totalCount = 0
  }

  /** Changes rows or takes some out. What is on its way is changed as well. */
  edit(edit: Edit<Row>) {
    const { length } = this.rows
    this.#edits = [...this.#edits, edit]
    this.rows = edit(this.rows)
    if (this.rows.length < length) this.#hasGap = true
  }

  readonly #fetchNews = async (pageNumber: number, limit: number): Promise<PageOfRows<Row>> => {
    const first = await this.fetchPage(pageNumber, this.pageSize)
    if (limit === this.pageSize) return first
    const { rows, totalCount = this.totalCount } = first
    const isWhole = limit === this.#pages * this.pageSize && !this.#hasGap
    const haveMoved = !equal(rows.map(this.keyOf), this.rows.slice(0, rows.length).map(this.keyOf))
    if (!isWhole || haveMoved || totalCount !== this.totalCount) return this.fetchPage(pageNumber, limit)
    return { ...first, rows: [...rows, ...this.rows.slice(rows.length)] }
  }

  async #load(pageNumber: number, limit: number, fetchPage = this.fetchPage) {
    const run = ++this.#newest
    this.#edits = []
    if (pageNumber === 1) this.#isOutdated = true
    try {
      const page = await fetchPage(pageNumber, limit)
      if (run !== this.#newest) return false
      this.#add(page, pageNumber)
      this.#countPages(page, pageNumber, limit)
      return true
    } catch (error) {
      if (run !== this.#newest) return false
      this.#wantedPages = this.#pages
      throw error
    }
  }

  #add({ rows }: PageOfRows<Row>, pageNumber: number) {
    if (pageNumber === 1) {
      this.rows = []
      this.#hasGap = this.#isOutdated = false
    }
    const found = this.#edits.reduce((found, edit) => edit(found), rows)
    if (found.length < rows.length) this.#hasGap = true
    // The order may have changed meanwhile, yet nothing stands in a list twice: the newer one takes the older one's place.
    const all = new Map([...this.rows, ...found].map((row) => [this.keyOf(row), row]))
    this.rows = [...all.values()]
  }

  #countPages({ rows, totalCount }: PageOfRows<Row>, pageNumber: number, limit: number) {
    this.totalCount = totalCount ?? (pageNumber - 1) * this.pageSize + rows.length
    const last = Math.max(1, Math.ceil(this.totalCount / this.pageSize))
    this.#pages = this.#wantedPages = Math.min(this.#wantedPages, last)
    const areOthersLeft = totalCount === undefined ? rows.length >= limit : this.#pages < last
    this.hasMore = rows.length > 0 && areOthersLeft
  }
}
