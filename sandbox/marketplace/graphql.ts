import { Hono } from 'hono'
import type { Ledger } from './ledger.ts'

/** What is asked for by GraphQL: places in line. */
export const graphql = (_ledger: Ledger) => new Hono()
