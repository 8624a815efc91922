import { Token } from '#core/locator/service-locator.ts'

/** Writes what the app does to the console, for its developers. What the marketplace should hear goes to `LogWriter`. */
export interface AppLogger {
  info(message: string): void
  error(message: string): void
}

export const consoleLogger: AppLogger = {
  info: (message) => console.info(message),
  error: (message) => console.error(message),
}

export const appLogger = new Token<AppLogger>('AppLogger')
