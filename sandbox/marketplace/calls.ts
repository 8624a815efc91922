import { Hono } from 'hono'
import type { Ledger } from './ledger.ts'

/** Call-backs: the marketplace rings the customer, then the advisor. */
export const calls = (_ledger: Ledger) => new Hono()
