export type { RealTimeConnection, RealTimeListener } from './connection.ts'
export { type MessageAction, type RealTimeEvent, type TimeToken, tokensPerSecond } from './events.ts'
export { RealTime, type RealTimeKeys, realTime } from './real-time.ts'
export { RealTimeError } from './real-time-error.ts'
