import arrowDropDown from '@material-symbols/svg-400/rounded/arrow_drop_down.svg?raw'
import { useCallback } from 'react'
import emptyTray from '#assets/pictures/empty-tray.svg'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'
import type { Transaction } from '#data/models/transactions.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { pickMonth } from '#ui/fields/month-picker.tsx'
import { EmptyResultsView, FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { registerHistoryScreens } from '../register-screens.ts'
import { rowHeight, TransactionRow } from './transaction-row.tsx'
import { keyOf, transactionsHistoryController } from './transactions-history-controller.ts'
import style from './transactions-history-screen.module.css'

services.load(registerHistoryScreens)

const earliest = new DateTime(Date.UTC(2000, 0))

/** What the customer has paid and used, a month at a time. */
export default function TransactionsHistoryScreen() {
  const navigation = useNavigation()
  const controller = useController(transactionsHistoryController)
  const { transactions, hasFailed } = useScreenState(controller)
  const reload = () => controller.add({ type: 'load' })

  useReturn(reload)
  // After a conversation it stands here alone.
  useBackHandler(() => {
    if (navigation.canPop) return true
    navigation.navigateToRoute('account')
    return false
  })

  return (
    <TopBarPage title="Transactions History">
      {transactions || hasFailed ? (
        <div className={style.month}>
          <PeriodHeader />
          {transactions ? <TransactionList /> : <FailedResultsView onRetry={reload} />}
        </div>
      ) : (
        <LoadingResultsView />
      )}
    </TopBarPage>
  )
}

function PeriodHeader() {
  const page = usePage()
  const controller = useController(transactionsHistoryController)
  const period = useScreenState(controller, ({ period }) => period)
  const pick = async () => {
    const latest = DateTime.local(Date.now())
    const month = await pickMonth(page, { title: 'Select Period', month: period, earliest, latest })
    if (month) controller.add({ type: 'selectTransactionsPeriod', period: month })
  }
  return (
    <button type="button" className={style.period} onClick={pick}>
      {formatDateTime(period, 'MMMM yyyy')}
      <Icon svg={arrowDropDown} />
    </button>
  )
}

function TransactionList() {
  const navigation = useNavigation()
  const controller = useController(transactionsHistoryController)
  const { transactions, hasMore, isLoadingMore, hasLoadingMoreFailed } = useScreenState(controller)
  const open = useCallback(
    (transaction: Transaction) => void navigation.pushNamedRoute('transactionDetails', { extra: { transaction } }),
    [navigation],
  )
  const drawRow = useCallback((row: Transaction) => <TransactionRow transaction={row} onOpen={open} />, [open])
  return (
    <List
      label="Transactions"
      rows={transactions!}
      rowKey={keyOf}
      rowHeight={rowHeight}
      empty={
        <EmptyResultsView
          image={emptyTray}
          title="No Transactions"
          message="Looks like you don’t have any transactions during this period"
        />
      }
      more={
        hasMore
          ? {
              load: () => controller.add({ type: 'loadNextTransactionsPage' }),
              isLoading: isLoadingMore,
              hasFailed: hasLoadingMoreFailed,
            }
          : undefined
      }
    >
      {drawRow}
    </List>
  )
}
