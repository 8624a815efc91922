import { type UIEvent, useRef, useState } from 'react'

/** For what makes way while the reader scrolls down, and comes back when they scroll up. */
export function useHiddenOnScroll() {
  const [isHidden, setHidden] = useState(false)
  const top = useRef(0)
  const onScroll = ({ currentTarget }: UIEvent) => {
    // Beyond the ends some browsers spring back, which is no reading.
    const end = currentTarget.scrollHeight - currentTarget.clientHeight
    const place = Math.max(0, Math.min(currentTarget.scrollTop, end))
    if (place !== top.current) setHidden(place > top.current)
    top.current = place
  }
  return { isHidden, onScroll }
}
