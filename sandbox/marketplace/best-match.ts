import { Hono } from 'hono'
import type { Ledger } from './ledger.ts'

/** The questionnaire for the best match, and the days in a row on which a customer came. */
export const bestMatch = (_ledger: Ledger) => new Hono()
