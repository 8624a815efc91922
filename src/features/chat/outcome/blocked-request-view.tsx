import error from '@material-symbols/svg-400/rounded/error-fill.svg?raw'
import person from '@material-symbols/svg-400/rounded/person.svg?raw'
import { Button } from '#ui/controls/button.tsx'
import { MessagePage } from '#ui/layout/message-page.tsx'

/** The marketplace lets this customer start no chat with this advisor. */
export const BlockedRequestView = ({ onBack }: { onBack(): void }) => (
  <MessagePage
    icon={error}
    tone="red"
    title="Something Went Wrong"
    text="Please try again later or contact another advisor"
    footnote="You’re never charged until your advisor connects"
  >
    <Button isWide icon={person} onClick={onBack}>
      BACK TO ADVISOR PROFILE
    </Button>
  </MessagePage>
)
