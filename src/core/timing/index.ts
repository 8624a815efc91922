export { Debouncer } from './debouncer.ts'
export { TapThrottle } from './tap-throttle.ts'
