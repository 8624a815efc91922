/** Fails while the server that the app's own files come from is out of reach. On a phone they are on board. */
export async function reachOwnServer() {
  const { ok, status } = await fetch(location.href, {
    method: 'HEAD',
    cache: 'no-store',
    signal: AbortSignal.timeout(10_000),
  })
  if (!ok) throw new Error(`The app's own server answers ${status}.`)
}
