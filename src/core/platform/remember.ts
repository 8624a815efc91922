/** Does the work at the first call and gives everybody its result. A failure isn't remembered: the next call tries again. */
export function remember<T>(work: () => Promise<T>): () => Promise<T> {
  let result: Promise<T> | undefined
  return () => {
    result ??= work().catch((error) => {
      result = undefined
      throw error
    })
    return result
  }
}
