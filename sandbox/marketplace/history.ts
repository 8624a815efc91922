import { Hono } from 'hono'
import type { Ledger } from './ledger.ts'

/** What a customer has paid for, and how they rated it. */
export const history = (_ledger: Ledger) => new Hono()
