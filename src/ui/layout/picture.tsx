import { type ComponentProps, type ReactNode, useState } from 'react'
import { useReconnection } from '#ui/notices/index.ts'

interface Props extends Omit<ComponentProps<'img'>, 'src' | 'alt' | 'onError'> {
  src: string | null | undefined
  /** What stands there where there is no picture, and while it can't be loaded. */
  instead: ReactNode
}

/** A picture from outside, beside words that say the same. One that was missed without a network is there with the next. */
export function Picture({ src, instead, ...looks }: Props) {
  const [broken, setBroken] = useState<string>()
  if (src && src !== broken) return <img {...looks} src={src} alt="" onError={() => setBroken(src)} />
  return (
    <>
      {instead}
      {broken && <OnReconnection act={() => setBroken(undefined)} />}
    </>
  )
}

function OnReconnection({ act }: { act(): void }) {
  useReconnection(act)
  return null
}
