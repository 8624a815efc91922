/** What is known of an error in a view. */
export interface ErrorDetails {
  readonly error: string
  readonly stackTrace: string
  readonly summary: string
  /** The app goes on as if nothing had happened. */
  readonly isSilent: boolean
}

export function errorDetails(error: unknown): ErrorDetails {
  const text = String(error)
  return {
    error: text,
    stackTrace: (error instanceof Error && error.stack) || '',
    summary: text.split('\n')[0]!,
    isSilent: false,
  }
}
