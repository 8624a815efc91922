import picture from '#assets/pictures/specialties/general-readings.svg'
import { useScreenState } from '#core/controller/index.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import style from './end-page.module.css'
import { mostRefreshes, type ResultsController } from './results-controller.ts'

/** Stands behind the last advisor. */
export function EndPage({ controller }: { controller: ResultsController }) {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const refreshCount = useScreenState(controller, ({ refreshCount }) => refreshCount)
  const retake = () => {
    controller.add({ type: 'retakeQuizClicked' })
    void navigation.pushNamedRoute('bestMatch')
  }
  return (
    <section className={style.end}>
      <img src={picture} alt="" />
      <h2 className={style.title}>Didn’t find the right match?</h2>
      <p>Choose refresh, or retake best match quiz for new choices.</p>
      <div className={style.buttons}>
        <Button
          disabled={refreshCount >= mostRefreshes}
          onClick={() => whenOnline(() => controller.add({ type: 'refreshed' }))}
        >
          Refresh
        </Button>
        <Button kind="text" onClick={retake}>
          Retake Quiz
        </Button>
      </div>
    </section>
  )
}
