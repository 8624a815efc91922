/** What only counts with a connection, and is loaded with the first one. */
export { default as PubNub } from 'pubnub'
export { RealTimeConnection } from './connection.ts'
