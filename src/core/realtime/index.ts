export { RealTime, type RealTimeConnection, realTime } from './real-time.ts'
