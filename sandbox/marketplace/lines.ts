import { Hono } from 'hono'
import type { Ledger } from './ledger.ts'

/** Lines: advisors who are kept free, and places whose turn has come. */
export const lines = (_ledger: Ledger) => new Hono()
