import { useNavigation, usePage } from '#core/navigation/index.ts'
import style from './unbuilt-screen.module.css'

/** Names the page, and leads back. */
export default function UnbuiltScreen() {
  const navigation = useNavigation()
  const page = usePage()
  return (
    <main className={style.screen}>
      <h1>{page.name}</h1>
      <p>This page is still to come.</p>
      <button onClick={() => void navigation.back()}>Back</button>
    </main>
  )
}
