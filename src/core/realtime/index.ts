export { RealTime, type RealTimeConnection, type RealTimeKeys, realTime } from './real-time.ts'
