import { useEffect, useRef, useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { type Page, useNavigation } from '#core/navigation/index.ts'
import { afterPaint } from '#core/timing/index.ts'
import { accountAttentionController, needsAttention } from '#data/customer/account-attention-controller.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { bottomNavController } from './bottom-nav-controller.ts'
import { bottomNavItems, firstStep, selectedBottomNavIndex } from './bottom-nav-items.ts'
import style from './main-shell.module.css'

/** The bottom bar. `page` is the topmost of the pages above it. */
export function MainShell({ page }: { page: Page }) {
  const navigation = useNavigation()
  const open = selectedBottomNavIndex(page.location)
  // The bar answers the tap, and the page follows: a slow phone needs a while to draw it.
  const [pressed, setPressed] = useState<number>()
  const selected = pressed ?? open
  const cancel = useRef<() => void>(undefined)
  const attention = services.get(accountAttentionController)

  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change of tab that counts
  useEffect(() => attention.add({ type: 'refresh' }), [open])

  const onBottomNavTap = (index: number) => {
    const { route } = bottomNavItems[index]!
    services.get(bottomNavController).add({ type: 'BottomNavTapped', route, currentRoute: firstStep(page.location) })
    setPressed(index)
    const { top } = navigation
    cancel.current?.()
    cancel.current = afterPaint(() => {
      setPressed(undefined)
      // Unless something else has opened meanwhile, such as the chat with an advisor who is ready.
      if (navigation.top === top) navigation.navigateToRoute(route)
    })
  }
  return (
    <nav className={style.bar} aria-label="Main">
      {bottomNavItems.map(({ route, label, icon, selectedIcon }, index) => (
        <button
          key={route}
          aria-current={index === selected ? 'page' : undefined}
          onClick={() => onBottomNavTap(index)}
        >
          <span className={style.icon}>
            <Icon svg={index === selected ? selectedIcon : icon} />
            {route === 'account' && <AttentionDot />}
          </span>
          {label}
        </button>
      ))}
    </nav>
  )
}

const AttentionDot = () =>
  useScreenState(services.get(accountAttentionController), needsAttention) && (
    <i className={style.dot} title="Something needs your attention" />
  )
