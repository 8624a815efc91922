export type { RealTimeConnection } from './connection.ts'
export { type RealTimeEvent, type TimeToken, tokensPerSecond } from './events.ts'
export { RealTime, realTime } from './real-time.ts'
export { RealTimeError } from './real-time-error.ts'
