export type { RealTimeConnection } from './connection.ts'
export type { RealTimeEvent } from './events.ts'
export { RealTime, realTime } from './real-time.ts'
export { type TimeToken, tokensPerSecond } from './time-token.ts'
