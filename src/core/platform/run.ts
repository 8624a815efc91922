/**
 * Whether the app does this for the first time since the phone has started it. A document that is loaded anew, as after a
 * log-out, still belongs to the same run.
 */
export function isFirstInRun(deed: string) {
  const isFirst = !sessionStorage.getItem(deed)
  sessionStorage.setItem(deed, 'done')
  return isFirst
}
