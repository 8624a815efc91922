/** A call that the real-time service refused, or that got no answer. It quotes nothing of what was sent. */
export class RealTimeError extends Error {
  override readonly name = 'RealTimeError'

  /** `status` is null without an answer: then the call may have arrived all the same. */
  constructor(readonly status: number | null) {
    super(status === null ? 'The real-time service gave no answer.' : `The real-time service answered ${status}.`)
  }
}

export async function answered<Reply>(call: Promise<Reply>): Promise<Reply> {
  try {
    return await call
  } catch (error) {
    const { status } = error as { status?: { statusCode?: number } }
    if (!status) throw error
    throw new RealTimeError(status.statusCode || null)
  }
}
