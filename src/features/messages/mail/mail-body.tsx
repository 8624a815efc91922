import { type UIEvent, useRef } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { usePage } from '#core/navigation/index.ts'
import { openOutside } from '#core/platform/index.ts'
import { appConfig } from '#data/configuration.ts'
import type { Mail } from '#data/models/mail.ts'
import { useOccludedArea } from '#ui/fields/occluded-area.tsx'
import { FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { HtmlPageView } from '#ui/web/html-page-view.tsx'
import { RichText } from '#ui/web/rich-text.tsx'
import type { MailDetailController } from './mail-detail-controller.ts'
import style from './mail-detail-screen.module.css'
import { mailText } from './mail-text.ts'

interface Props {
  controller: MailDetailController
  onScroll(event: UIEvent): void
}

/** What the advisor has written: an offer is a page with a look of its own, all else is text. */
export function MailBody({ controller, onScroll }: Props) {
  const page = usePage()
  const { mailDetail: mail, isLoadingMail, hasMailFailed } = useScreenState(controller)
  const { body, mailType } = mail
  // As private as a chat.
  const letter = useRef<HTMLElement>(null)
  useOccludedArea(letter)
  if (isLoadingMail) return <LoadingResultsView />
  if (hasMailFailed) return <FailedResultsView onRetry={() => controller.add({ type: 'loadMail' })} />
  if (mailType === 'offer')
    return (
      <div className={style.document}>
        <HtmlPageView title={mail.subject} html={body ?? ''} onClose={() => page.pop()} onLink={openOnSite} />
      </div>
    )

  const isUnpaid = !mail.isPaid && (mailType === 'paymentRequest' || (mailType === 'payToView' && !body))
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
    <section ref={letter} className={style.body} aria-label="Message" tabIndex={0} onScroll={onScroll}>
      {isUnpaid && <PaymentNote mail={mail} />}
      {body && mailType === 'payToView' && (
        <p className={style.text} data-plain>
          {mailText(body)}
        </p>
      )}
      {body && mailType !== 'payToView' && <RichText className={style.text} html={body} onLink={openOnSite} />}
    </section>
  )
}

const PaymentNote = ({ mail }: { mail: Mail }) => (
  <div className={style.note}>
    <strong>{mail.mailTypeDescription} Message</strong>
    To complete this payment, please access our site, {site().host} and proceed there, as it is not available through
    the mobile app.
  </div>
)

/** The marketplace's web site, one step above its interface for apps. */
const site = () => new URL('..', services.get(appConfig).network.apiURL)

/** Mails are written for the site, so their links may leave out its address. */
function openOnSite(link: string) {
  if (URL.canParse(link, site())) openOutside(new URL(link, site()).href)
}
