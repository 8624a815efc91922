import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage, useReturn } from '#core/navigation/index.ts'
import { AwaitedResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { registerHistoryScreens } from '../register-screens.ts'
import { AdvisorRow } from './advisor-row.tsx'
import { PointsBanner } from './points-banner.tsx'
import { SessionDetails } from './session-details.tsx'
import { TechnicalProblems } from './technical-problems.tsx'
import { transactionDetailsController } from './transaction-details-controller.ts'
import style from './transaction-details-screen.module.css'

services.load(registerHistoryScreens)

/** A chat or a call of the past. */
export default function TransactionDetailsScreen() {
  const { transaction } = usePage('transactionDetails').extra
  const controller = useController(transactionDetailsController, transaction)
  const { details, hasFailed, creditResponse, points } = useScreenState(controller)
  const load = () => controller.add({ type: 'load' })
  useReturn(() => hasFailed && load())

  const asksForProblems =
    transaction.majorType === 'call' || details?.transactionIsRateable || transaction.customerTechnicalFeedback !== null
  return (
    <TopBarPage title="Transactions Details">
      <div className={style.page}>
        <AdvisorRow transaction={transaction} listingId={details?.listingId} />
        {details ? (
          <div>
            {points && <PointsBanner points={points} />}
            <SessionDetails transaction={transaction} details={details} credit={creditResponse} />
            {asksForProblems && <TechnicalProblems transaction={transaction} />}
          </div>
        ) : (
          <AwaitedResultsView hasFailed={hasFailed} onRetry={load} />
        )}
      </div>
    </TopBarPage>
  )
}
