import { usePage } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { State, States } from '#ui/gallery/states.tsx'
import { usePageAbove } from '#ui/gallery/use-page-above.ts'
import { hideCurrentSnackBar, showAppSnackBar } from '#ui/notices/index.ts'
import { DialogTitle } from './dialog-parts.tsx'
import { ExpiryPickerSheet } from './expiry-picker-sheet.tsx'
import {
  openFullScreenDialog,
  openSheet,
  showErrorDialog,
  showMessageDialog,
  showNoInternetDialog,
  showUserAgreementDialog,
  wholeApp,
} from './index.ts'

const links = {
  userAgreement: 'https://example.com/%s/agreement',
  paymentPolicy: 'https://example.com/%s/payment',
  fullDisclaimer: 'https://example.com/%s/disclaimer',
}
const later = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

export default function DialogStates() {
  const page = usePage()
  const openAbove = usePageAbove()
  return (
    <States>
      <State name="Messages">
        <Button
          onClick={() =>
            void showMessageDialog(page, {
              title: 'End Chat Confirmation',
              message: 'Are you sure you want to end your chat?',
              confirmText: 'End Chat',
              secondText: 'Cancel',
            })
          }
        >
          Two buttons
        </Button>
        <Button onClick={() => void showErrorDialog(page)}>Error</Button>
        <Button
          onClick={() => {
            for (let i = 0; i < 5; i++) void showNoInternetDialog(page)
            void showErrorDialog(page, 'Another message, after the first.')
          }}
        >
          Five failures, then another
        </Button>
      </State>
      <State name="User agreement">
        <Button
          onClick={() =>
            void showUserAgreementDialog(wholeApp, { isFirstAgreement: true, links, accept: () => later(1000) })
          }
        >
          First agreement
        </Button>
        <Button
          onClick={() =>
            void showUserAgreementDialog(page, {
              isFirstAgreement: false,
              links,
              accept: () => later(1000).then(() => Promise.reject(new Error('refused'))),
            })
          }
        >
          Updated, refused by the server
        </Button>
      </State>
      <State name="Sheets">
        <Button
          onClick={() =>
            void openSheet(page, (close) => (
              <div style={{ display: 'grid', gap: 16, padding: '0 24px 24px' }}>
                <DialogTitle>Fees Applied</DialogTitle>
                <p>Session Fee: $0.99</p>
                <Button onClick={openAbove}>Open a page above</Button>
                <Button onClick={() => void showErrorDialog(page)}>A message above the sheet</Button>
                <Button kind="outlined" onClick={() => close()}>
                  Ok
                </Button>
              </div>
            ))
          }
        >
          As high as its content
        </Button>
        <Button
          onClick={() =>
            void openSheet(
              page,
              () => (
                <div style={{ padding: '0 24px' }}>
                  <DialogTitle>Leo</DialogTitle>
                  {Array.from({ length: 40 }, (_, i) => `Line ${i + 1}`).map((line) => (
                    <p key={line}>{line}</p>
                  ))}
                </div>
              ),
              { snapPoints: [0.5, 0.3, 0.935] },
            )
          }
        >
          With heights to rest at
        </Button>
        <Button
          onClick={() =>
            void openFullScreenDialog(
              page,
              (close) => <ExpiryPickerSheet isLoading={false} onApply={() => close()} onClose={close} />,
              { label: 'Expiration Time' },
            )
          }
        >
          Full screen
        </Button>
      </State>
      <State name="Snack bars">
        <Button onClick={() => showAppSnackBar('You only have 1 minute remaining')}>Three seconds</Button>
        <Button onClick={() => showAppSnackBar('No Network Connection', { isPersistent: true })}>One minute</Button>
        <Button onClick={() => showAppSnackBar('No Network Connection', { isPersistent: true, isOnTop: true })}>
          At the top
        </Button>
        <Button kind="outlined" onClick={hideCurrentSnackBar}>
          Hide
        </Button>
      </State>
    </States>
  )
}
