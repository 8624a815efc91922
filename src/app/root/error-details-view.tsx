import errorIcon from '@material-symbols/svg-400/rounded/error.svg?raw'
import { type ReactNode, useEffect, useState } from 'react'
import { useNavigation } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import type { ErrorDetails } from './error-details.ts'
import style from './error-details-view.module.css'

interface Props {
  details: ErrorDetails
  onLeave?(): void
}

/** Tells what went wrong in a view, and leads home. */
export function ErrorDetailsView({ details, onLeave }: Props) {
  const navigation = useNavigation()
  const goHome = () => {
    // Home itself may have failed.
    navigation.startOver()
    onLeave?.()
  }
  const [version, setVersion] = useState<string>()
  useEffect(() => {
    phone.appInfo().then(
      (info) => setVersion(info.version),
      () => setVersion('unknown'),
    )
  }, [])
  if (version === undefined) return <ProgressRing />

  const sections: [title: string, content: ReactNode, height?: number][] = [
    ['What Happened?', details.error, 70],
    ['Where It Happened?', details.stackTrace, 250],
    [
      'Is Silent?',
      <>
        <p>This means if is stopping the application or can still run within it</p>
        {String(details.isSilent)}
      </>,
    ],
    ['Summary', details.summary, 70],
    ['Environment', 'Release'],
    ['Flavor', 'production'],
    ['Version', version],
  ]
  return (
    <main className={style.screen}>
      <Icon svg={errorIcon} size={40} />
      <h1>Something went wrong...</h1>
      <div className={style.sections}>
        {sections.map(([title, content, height]) => (
          <details key={title}>
            <summary>{title}</summary>
            {/* biome-ignore lint/a11y/noNoninteractiveTabindex: what scrolls must be within reach of the keyboard */}
            <div tabIndex={0} style={{ height }}>
              {content}
            </div>
          </details>
        ))}
      </div>
      <Button onClick={goHome}>Go Home</Button>
      <Button kind="text">Report Bug</Button>
      <small>Contact the development team for further questions...(soon)</small>
    </main>
  )
}
