import { Hono } from 'hono'
import type { Ledger } from './ledger.ts'

/** Adding funds: amounts to choose from, charges, the phone's wallet, paying later. */
export const payments = (_ledger: Ledger) => new Hono()
