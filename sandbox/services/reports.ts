import type { Clock } from '../clock.ts'

/** Something that an outside service was told. */
interface Report {
  id: number
  at: number
  /** The service's role: "product analytics", "crash reports", "logs"… */
  service: string
  /** What it is about: the event's name, the method that was called. */
  name: string
  content: unknown
}

/** Everything that was reported, in order of arrival. */
export class Reports {
  readonly all: Report[] = []

  constructor(private readonly clock: Clock) {}

  add(service: string, name: string, content: unknown) {
    this.all.push({ id: this.all.length + 1, at: this.clock.now(), service, name, content })
  }
}
