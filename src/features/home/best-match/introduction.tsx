import { useController, useNavigation } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { bestMatchController } from './best-match-controller.ts'
import style from './introduction.module.css'

const steps = [
  'Take a 5 question quiz to find an Advisor that resonates with you.',
  'Review recommended Advisors based on your quiz responses.',
  'Connect right away, or book a reading.',
  'Earn Vixo Rewards points on every reading with Advisors.',
]

export function Introduction() {
  const navigation = useNavigation()
  const controller = useController(bestMatchController)
  const skip = () => {
    controller.add({ type: 'skipClicked' })
    navigation.navigateToRoute('home')
  }
  return (
    <ScrollingBody
      bottom={
        <>
          <Button className={style.action} onClick={() => controller.add({ type: 'started' })}>
            Next
          </Button>
          <Button kind="text" className={style.action} onClick={skip}>
            Skip
          </Button>
        </>
      }
    >
      <h2 className={style.title}>Here’s what to expect...</h2>
      <ol className={style.steps}>
        {steps.map((step) => (
          <li key={step}>{step}</li>
        ))}
      </ol>
    </ScrollingBody>
  )
}
