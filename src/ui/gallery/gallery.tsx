import { useMemo, useSyncExternalStore } from 'react'
import { createRoot } from 'react-dom/client'
import { NavigationContext, PageStack, PageStackView } from '#core/navigation/index.ts'
import { AppDialogs, PageDialogs } from '#ui/dialogs/index.ts'
import { SnackBarHost } from '#ui/notices/index.ts'
import '#ui/theme/theme.css'
import style from './gallery.module.css'

/*
 * Every piece of the kit in each of its states, for those who build screens. Only the development server has this page.
 * A piece joins by a file beside it: `button.gallery.tsx` exports a component that shows its states, each in a `State`.
 */
const files = import.meta.glob<{ default: unknown }>(['/src/ui/**/*.gallery.tsx', '/src/features/**/*.gallery.tsx'])
const pieces = Object.entries(files)
  .map(([path, load]) => ({ name: path.replace(/^\/src\/(ui\/)?|\.gallery\.tsx$/g, ''), load }))
  .sort((a, b) => a.name.localeCompare(b.name))

function onHashChange(listener: () => void) {
  window.addEventListener('hashchange', listener)
  return () => window.removeEventListener('hashchange', listener)
}

function Gallery() {
  const hash = useSyncExternalStore(onHashChange, () => decodeURIComponent(location.hash.slice(1)))
  const piece = pieces.find(({ name }) => name === hash)
  return (
    <>
      <nav className={style.index} data-chosen={!!piece} aria-label="Pieces">
        {pieces.map(({ name }) => (
          <a key={name} href={`#${name}`} aria-current={name === hash}>
            {name}
          </a>
        ))}
      </nav>
      {piece && <Phone key={piece.name} {...piece} />}
    </>
  )
}

/** Shows the piece as a page of the app, where dialogs, "back" and pages above it work. */
function Phone({ name, load }: (typeof pieces)[number]) {
  const stack = useMemo(() => {
    const pages = new PageStack(
      { piece: { path: '/', load }, above: { path: '/above', load: () => import('./page-above.tsx') } },
      'piece',
    )
    pages.startOver()
    return pages as unknown as PageStack
  }, [load])
  return (
    <main className={style.phone} aria-label={name}>
      <NavigationContext value={stack}>
        <PageStackView Bar={() => null} Failure={({ error }) => <p>{String(error)}</p>} Overlay={PageDialogs} />
      </NavigationContext>
      <AppDialogs stack={stack} />
      <SnackBarHost />
    </main>
  )
}

createRoot(document.getElementById('root')!).render(<Gallery />)
