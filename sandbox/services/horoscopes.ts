import { Hono } from 'hono'
import type { World } from '../world.ts'

/** The feed of horoscopes. */
export const horoscopes = (_world: World) => new Hono()
