const name = 'stay'

/**
 * Names one customer's time on this device, or that between two of them, without saying whose it is. A document belongs to
 * the stay in which it was loaded, and so does all that it leaves in the browser's history: nobody else gets to see it.
 */
export const currentStay = () => localStorage.getItem(name)

let hasEndedHere = false

export function beginNextStay() {
  hasEndedHere = true
  const next = String(Date.now())
  try {
    localStorage.setItem(name, next)
  } catch {
    // It is full. All else that lies there can be fetched again, or belongs to the one who goes.
    localStorage.clear()
    localStorage.setItem(name, next)
  }
}

/** Where the browser has cleared its storage, nobody has gone. */
export function isOver(stay: string | null) {
  const current = currentStay()
  return current !== null && current !== stay
}

/** Another window has let the customer go. The one that does so itself says what comes next. */
export const isOverElsewhere = (stay: string | null) => !hasEndedHere && isOver(stay)

/** Whether this window has shown another customer's time before: then nobody has opened the app, which has only begun anew. */
export function followsAnotherStay() {
  const stay = String(currentStay())
  const last = sessionStorage.getItem(name)
  sessionStorage.setItem(name, stay)
  return last !== null && last !== stay
}
