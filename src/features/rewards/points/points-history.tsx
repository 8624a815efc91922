import { useScreenState } from '#core/controller/index.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'
import type { LoyaltyTransaction } from '#data/models/points-and-rewards.ts'
import { placeOf } from '#ui/lists/page-numbers.tsx'
import { PendingNote } from './pending-note.tsx'
import style from './points-history.module.css'
import type { RewardsController } from './rewards-controller.ts'

const pageSize = 5

/** The points that were earned and spent, five entries a page. */
export function PointsHistory({ controller }: { controller: RewardsController }) {
  const transactions = useScreenState(controller, ({ found }) => found?.transactions ?? [])
  const wanted = useScreenState(controller, ({ page }) => page)
  const last = Math.max(1, Math.ceil(transactions.length / pageSize))
  const page = Math.min(wanted, last)
  const totalCount = transactions.length
  const { lowBound, highBound, pages } = placeOf({ pageIndex: page, pageSize, totalCount, hasNextPage: page < last })
  const open = (next: number) => {
    if (next >= 1 && next <= last) controller.add({ type: 'rewardsPageRequested', page: next })
  }
  return (
    <div className={style.history}>
      <table>
        <thead>
          <tr>
            <th>Activity</th>
            <th>Points</th>
            <th>Status</th>
            <th>Date</th>
          </tr>
        </thead>
        <tbody>
          {transactions.slice(lowBound - 1, highBound).map((transaction) => (
            <Entry key={transaction.id} transaction={transaction} />
          ))}
        </tbody>
      </table>
      <div className={style.pager}>
        <p>
          Showing {lowBound}-{highBound} of {totalCount}
        </p>
        <nav aria-label="Pages of the history">
          <button type="button" aria-label="Previous page" aria-disabled={page === 1} onClick={() => open(page - 1)}>
            {'<<'}
          </button>
          {pages.map((number) => (
            <button
              key={number}
              type="button"
              aria-current={number === page ? 'page' : undefined}
              onClick={() => open(number)}
            >
              {number}
            </button>
          ))}
          <button type="button" aria-label="Next page" aria-disabled={page === last} onClick={() => open(page + 1)}>
            {'>>'}
          </button>
        </nav>
      </div>
      <PendingNote />
    </div>
  )
}

function Entry({ transaction }: { transaction: LoyaltyTransaction }) {
  const { awardInfo, rewardInfo, status, createdDate, transactionAttributes } = transaction
  return (
    <tr>
      <td>
        {awardInfo?.activityName ?? rewardInfo?.rewardName}
        <span className={style.tag}>{transactionAttributes?.tags?.[0]}</span>
      </td>
      <td>{(awardInfo ?? rewardInfo)?.points ?? 0}</td>
      <td>{status}</td>
      <td className={style.date}>{dateLines(createdDate)}</td>
    </tr>
  )
}

/** Month, day and year, one below the other. The programme writes "17-05-2026 10:20:30", or ISO 8601. */
export function dateLines(text: string): string {
  try {
    return formatDateTime(DateTime.fromJson(text), 'MM dd, yyyy').replaceAll(' ', '\n')
  } catch {
    const [day, month, year] = text.replace(/\d{2}:\d{2}:\d{2}/, '').split('-')
    return year ? `${month}\n${day},\n${year.trim()}` : text
  }
}
