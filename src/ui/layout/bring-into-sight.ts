/** For the `ref` of a reason why a page's button can't be pressed: small screens would hide it. */
export const bringIntoSight = (reason: Element | null) => reason?.scrollIntoView({ block: 'nearest' })
