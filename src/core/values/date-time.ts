import { Refusal, refuse } from './refusal.ts'

const iso8601 =
  /^([+-]\d{6}|\d{4})-?(\d\d)-?(\d\d)(?:[T ](\d\d)(?::?(\d\d)(?::?(\d\d)(?:[.,](\d+))?)?)?(Z|([+-])(\d\d):?(\d\d)?)?)?$/i

/**
 * A date and time as a service sent it: its fields, whether they are in UTC or local, and its microseconds. A `Date`
 * keeps none of these: it is a moment, which falls on another day in another time zone. For showing one there is
 * `formatDateTime`.
 */
export class DateTime {
  constructor(
    /** The fields, as the milliseconds that they would stand for in UTC. */
    readonly fields: number,
    readonly microsecond = 0,
    readonly isUtc = false,
  ) {
    Object.freeze(this)
  }

  /** Reads ISO 8601. A time with an offset becomes UTC, one without any zone is local. */
  static fromJson(json: unknown) {
    if (typeof json !== 'string') return refuse('a date-time', json)
    const [, year, month, day, hour = '00', minute = '00', second = '00', fraction = '', zone, sign, hours, minutes] =
      iso8601.exec(json) ?? []
    const digits = fraction.padEnd(6, '0')
    const fields = Date.parse(`${year}-${month}-${day}T${hour}:${minute}:${second}.${digits.slice(0, 3)}Z`)
    if (Number.isNaN(fields)) throw new Refusal(`expected a date-time, found "${json}"`)
    const offset = sign ? Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes ?? 0)) * 60_000 : 0
    return new DateTime(fields - offset, Number(digits.slice(3, 6)), zone !== undefined)
  }

  /** A moment in the time of this device. */
  static local(moment: Date | number) {
    const date = new Date(moment)
    return new DateTime(date.getTime() - date.getTimezoneOffset() * 60_000)
  }

  toLocal() {
    return this.isUtc ? DateTime.local(this.fields) : this
  }

  /** The moment that it stands for, to compare and to reckon with. */
  toDate() {
    const iso = new Date(this.fields).toISOString()
    return new Date(this.isUtc ? iso : iso.slice(0, -1))
  }

  toJson() {
    const micros = this.microsecond ? String(this.microsecond).padStart(3, '0') : ''
    return new Date(this.fields).toISOString().replace('Z', micros + (this.isUtc ? 'Z' : ''))
  }

  toString() {
    return this.toJson().replace('T', ' ')
  }

  equals(other: unknown) {
    return other instanceof DateTime && other.toJson() === this.toJson()
  }
}
