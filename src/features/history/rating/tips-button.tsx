import lightbulb from '@material-symbols/svg-400/rounded/lightbulb.svg?raw'
import { useNavigation } from '#core/navigation/index.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'

/** In the top bar of every page that asks for feedback. */
export function TipsButton() {
  const navigation = useNavigation()
  return (
    <IconButton
      icon={lightbulb}
      label="Tips on Leaving Feedback"
      onClick={() => void navigation.pushNamedRoute('feedbackTips')}
    />
  )
}
