import { Hono } from 'hono'
import type { Ledger } from './ledger.ts'

/** Chats: their steps from the request to the end, past ones with their transcripts. */
export const chats = (_ledger: Ledger) => new Hono()
