import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import { useState } from 'react'
import { State, States } from '#ui/gallery/states.tsx'
import { Button } from './button.tsx'
import { CloseButton } from './close-button.tsx'
import { InlineButton } from './inline-button.tsx'

export default function ButtonStates() {
  const [isBusy, setBusy] = useState(false)
  const work = () => {
    setBusy(true)
    setTimeout(() => setBusy(false), 2000)
  }
  return (
    <States>
      <State name="Filled">
        <Button>Get Matched</Button>
        <Button icon={call}>Call</Button>
        <Button disabled>Submit</Button>
        <Button isBusy>Submit</Button>
      </State>
      <State name="Outlined">
        <Button kind="outlined" icon={call}>
          Arrange Call
        </Button>
        <Button kind="outlined" disabled>
          Arrange Call
        </Button>
        <Button kind="outlined" isBusy>
          Arrange Call
        </Button>
      </State>
      <State name="Text">
        <Button kind="text">Cancel</Button>
        <Button kind="text" disabled>
          Cancel
        </Button>
      </State>
      <State name="Wide, busy for two seconds after a tap" isFull>
        <div style={{ display: 'grid', justifyItems: 'center' }}>
          <Button isWide isBusy={isBusy} onClick={work}>
            Explore Advisors
          </Button>
        </div>
      </State>
      <State name="In a sentence">
        <p>
          Been here before? <InlineButton>Sign In</InlineButton>
        </p>
      </State>
      <State name="Icon">
        <CloseButton />
        <CloseButton disabled />
      </State>
    </States>
  )
}
