export { platformAppType } from './app-type.ts'
export { openOutside } from './open-outside.ts'
export * from './phone.ts'
export { phone } from './this-phone.ts'
