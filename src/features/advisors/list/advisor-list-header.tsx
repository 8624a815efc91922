import filterList from '@material-symbols/svg-400/rounded/filter_list.svg?raw'
import { useMemo } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation } from '#core/navigation/index.ts'
import { RemovableChip } from '#ui/controls/chips.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { OfferBannerCard } from '../banners/offer-banner-card.tsx'
import { WaivedFeeBanner } from '../banners/waived-fee-banner.tsx'
import { countText } from '../cards/card-texts.ts'
import type { AdvisorListArgs } from './advisor-list-args.ts'
import { advisorListController } from './advisor-list-controller.ts'
import style from './advisor-list-header.module.css'
import { buildFilterChips } from './filter-chips.ts'

/** What the list is about, and what it is filtered by. A search says that in its title already. */
export function AdvisorListHeader({ list }: { list: AdvisorListArgs }) {
  const controller = useController(advisorListController, list)
  const { description, sessionFeeEligibility, filterParams, discounts, advisorsCount, loading, hasFailed } =
    useScreenState(controller)
  const isTopic = !list.campaignGuid && !discounts
  // Customers have come here from an offer of theirs. No other one stands above it.
  const isOfOffer = !!list.campaignGuid && !list.hasDiscounts
  return (
    <div className={style.header}>
      {!isOfOffer && <OfferBannerCard />}
      <WaivedFeeBanner eligibility={sessionFeeEligibility} />
      {!list.keyword && (
        <>
          {description && <p className={style.description}>{description}</p>}
          {filterParams && isTopic && <FilterRow list={list} />}
          {(advisorsCount > 0 || !loading) && !hasFailed && (
            <p className={style.count}>{countText(advisorsCount)} Advisors</p>
          )}
        </>
      )}
    </div>
  )
}

function FilterRow({ list }: { list: AdvisorListArgs }) {
  const navigation = useNavigation()
  const controller = useController(advisorListController, list)
  const filter = useScreenState(controller, ({ filterParams }) => filterParams!)
  const chips = useMemo(() => buildFilterChips(filter), [filter])

  const openFilters = async () => {
    controller.add({ type: 'filterOptionsClicked' })
    const { categoryId, filters } = controller.topic
    await navigation.pushNamedRoute('filterAndSort', {
      extra: { filterAndSortTopicIdKey: categoryId, filterAndSortFilterKey: filters ?? undefined },
    })
    controller.add({ type: 'reload' })
  }
  return (
    <>
      <div className={style.filters}>
        <button type="button" className={style.open} onClick={() => void openFilters()}>
          <Icon svg={filterList} />
          Filter & Sort
        </button>
        {filter.sortedBy?.displayName && (
          <p className={style.sort}>
            Sorted by:
            <b>{filter.sortedBy.displayName}</b>
          </p>
        )}
      </div>
      {chips.length > 0 && (
        <ul className={style.chips} aria-label="Filters">
          {chips.map((chip) => (
            <li key={chip.label}>
              <RemovableChip label={chip.label} onRemove={() => controller.add({ type: 'removeChip', chip })} />
            </li>
          ))}
        </ul>
      )}
    </>
  )
}
