import { type MouseEvent, useState } from 'react'
import { openOutside } from '#core/platform/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CheckRow } from '#ui/controls/choice-rows.tsx'
import { localized } from '#ui/web/addresses.ts'
import { DialogActions, DialogTitle } from './dialog-parts.tsx'
import type { UserAgreementOptions } from './user-agreement.tsx'
import style from './user-agreement-view.module.css'

interface Props extends UserAgreementOptions {
  close(hasAccepted: boolean): void
}

export function UserAgreementView({ isFirstAgreement, links, accept, decline, close }: Props) {
  const [isAgreed, setAgreed] = useState(false)
  const [step, setStep] = useState<'asking' | 'accepting' | 'declining' | 'failed'>('asking')
  const isSending = step === 'accepting' || step === 'declining'

  const send = async (hasAccepted: boolean) => {
    setStep(hasAccepted ? 'accepting' : 'declining')
    try {
      await (hasAccepted ? accept() : decline?.())
      close(hasAccepted)
    } catch {
      setStep('failed')
    }
  }

  const read = (event: MouseEvent<HTMLAnchorElement>) => {
    event.preventDefault()
    openOutside(event.currentTarget.href)
  }
  const documents = [
    ['User Agreement', links.userAgreement],
    ['Payment Policy', links.paymentPolicy],
    ['Full Disclaimer', links.fullDisclaimer],
  ] as const
  return (
    <>
      <DialogTitle>{isFirstAgreement ? 'User Agreement' : 'Updated User Agreement'}</DialogTitle>
      <div className={style.check}>
        <CheckRow checked={isAgreed} onChange={(event) => setAgreed(event.target.checked)}>
          I am at least 18 years old and have read and agree to the:{' '}
        </CheckRow>
      </div>
      <ul className={style.documents}>
        {documents.map(([name, address]) => (
          <li key={name}>
            <a href={localized(address)} onClick={read}>
              {name}
            </a>
          </li>
        ))}
      </ul>
      <p role="alert" className={style.failure}>
        {step === 'failed' && 'Something Went Wrong. Please try again.'}
      </p>
      <DialogActions>
        <Button kind="text" disabled={isSending} isBusy={step === 'declining'} onClick={() => void send(false)}>
          Decline
        </Button>
        <Button disabled={!isAgreed || isSending} isBusy={step === 'accepting'} onClick={() => void send(true)}>
          Accept
        </Button>
      </DialogActions>
    </>
  )
}
