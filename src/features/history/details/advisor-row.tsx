import chevronRight from '@material-symbols/svg-400/rounded/chevron_right.svg?raw'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import type { Listing } from '#data/models/listing.ts'
import type { Transaction } from '#data/models/transactions.ts'
import { AdvisorAvatar, liveListingController } from '#features/advisors/index.ts'
import { capitalizeWords } from '#ui/capitalize-words.ts'
import { Icon } from '#ui/controls/icon.tsx'
import style from './advisor-row.module.css'

interface Props {
  transaction: Transaction
  /** Known with the details. */
  listingId: number | undefined
}

/** With whom the conversation was, and whether they can be reached now. The rest of the page never waits for it. */
export const AdvisorRow = ({ transaction, listingId }: Props) =>
  listingId === undefined ? (
    <Row transaction={transaction} listing={null} />
  ) : (
    <LiveRow transaction={transaction} listingId={listingId} />
  )

function LiveRow({ transaction, listingId }: { transaction: Transaction; listingId: number }) {
  const advisor = useController(liveListingController, listingId)
  const { listing } = useScreenState(advisor)
  useReturn(() => advisor.add({ type: 'load' }))
  return <Row transaction={transaction} listing={listing} />
}

function Row({
  transaction: { advisorName, majorType },
  listing,
}: {
  transaction: Transaction
  listing: Listing | null
}) {
  const navigation = useNavigation()
  const open = () => {
    if (listing) void navigation.pushNamedRoute('advisorDetail', { extra: { keyListing: listing } })
  }
  return (
    <button type="button" className={style.row} aria-disabled={!listing} onClick={open}>
      <AdvisorAvatar pictureUrl={listing?.picture ?? null} diameter={50} />
      <span className={style.name}>{advisorName}</span>
      <span className={style.status}>
        {listing && capitalizeWords(listing.availability?.[majorType].status ?? 'offline')}
      </span>
      {listing && (
        <span className={style.chevron}>
          <Icon svg={chevronRight} />
        </span>
      )}
    </button>
  )
}
