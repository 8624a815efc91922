import { useEffect, useEffectEvent } from 'react'
import { type Stateful, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { type Page, useNavigation } from '#core/navigation/index.ts'
import { storedUser } from '#features/account/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { bottomNavController } from './bottom-nav-controller.ts'
import { bottomNavItems, firstStep, selectedBottomNavIndex } from './bottom-nav-items.ts'
import style from './main-shell.module.css'

/** What the shell tells of a customer. */
export interface ShellContent {
  /** Loads it: called when the shell appears and after each change of tab, while somebody is signed in. */
  refresh?(): void
  /** Whether something in the account waits for the customer. */
  attention?: Stateful<boolean>
}

/** The bottom bar. `page` is the topmost of the pages above it. */
export function MainShell({ page, refresh, attention }: ShellContent & { page: Page }) {
  const navigation = useNavigation()
  const selected = selectedBottomNavIndex(page.location)

  const onTabShown = useEffectEvent(async () => {
    if (refresh && (await services.get(storedUser).hasStoredUser())) refresh()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change of tab that counts
  useEffect(() => void onTabShown(), [selected])

  const onBottomNavTap = (route: (typeof bottomNavItems)[number]['route']) => {
    services.get(bottomNavController).add({ type: 'BottomNavTapped', route, currentRoute: firstStep(page.location) })
    navigation.navigateToRoute(route)
  }
  return (
    <nav className={style.bar} aria-label="Main">
      {bottomNavItems.map(({ route, label, icon, selectedIcon }, index) => (
        <button
          key={route}
          aria-current={index === selected ? 'page' : undefined}
          onClick={() => onBottomNavTap(route)}
        >
          <span className={style.icon}>
            <Icon svg={index === selected ? selectedIcon : icon} />
            {route === 'account' && attention && <Dot attention={attention} />}
          </span>
          {label}
        </button>
      ))}
    </nav>
  )
}

const Dot = ({ attention }: { attention: Stateful<boolean> }) =>
  useScreenState(attention) && <i className={style.dot} title="Something needs your attention" />
