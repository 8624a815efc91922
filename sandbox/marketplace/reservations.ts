import type { Advisor } from '../advisors/advisor.ts'
import type { Attendance } from '../advisors/attendance.ts'
import type { Clock } from '../clock.ts'
import type { Customer } from './customers.ts'
import type { PlaceInLine } from './records.ts'

/** In ms. */
export const longestReservation = 2 * 60_000

/** Advisors who wait for a customer: one who is about to begin, or one whose turn in the line has come. */
export class Reservations {
  readonly #all = new Map<Advisor, { customer: Customer; request: PlaceInLine | null; stopWaiting: () => void }>()

  constructor(
    private readonly attendance: Attendance,
    private readonly clock: Clock,
    /** The customer in the line didn't come in time. */
    private readonly whenMissed: (request: PlaceInLine) => void,
  ) {}

  make(customer: Customer, advisor: Advisor, request: PlaceInLine | null = null) {
    this.use(advisor)
    const stopWaiting = this.clock.after(longestReservation, () => {
      if (request) this.whenMissed(request)
      this.cancel(advisor)
    })
    this.#all.set(advisor, { customer, request, stopWaiting })
    // Who only looks at what a conversation costs, and leaves again, still finds the advisor free.
    if (request) this.attendance.take(advisor, customer)
    else this.attendance.hold(advisor, customer)
  }

  /** The conversation begins: from now on it keeps the advisor busy. */
  use(advisor: Advisor) {
    this.#all.get(advisor)?.stopWaiting()
    this.#all.delete(advisor)
  }

  cancel(advisor: Advisor) {
    this.use(advisor)
    this.attendance.release(advisor)
  }

  /** Those that no place in a line has brought. */
  cancelLocksOf(customer: Customer) {
    for (const [advisor, reservation] of this.#all)
      if (reservation.customer === customer && !reservation.request) this.cancel(advisor)
  }
}
