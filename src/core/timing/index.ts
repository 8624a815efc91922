export { Countdown, secondsUntil } from './countdown.ts'
export { Debouncer } from './debouncer.ts'
export { clock, MarketplaceClock } from './marketplace-clock.ts'
export { TapThrottle } from './tap-throttle.ts'
