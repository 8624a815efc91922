import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import type { Filters } from '#data/models/app-config.ts'
import { FilteredBy, Skills, Specialties, Status, Tools } from '#data/models/listing-filters.ts'
import { generalTopicId } from '#data/topic-catalogue.ts'
import { Button } from '#ui/controls/button.tsx'
import { CheckRow } from '#ui/controls/choice-rows.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { AwaitedResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { registerAdvisorsServices } from '../register.ts'
import { ChooseMany, ChooseOne } from './choice-sections.tsx'
import style from './filter-and-sort-screen.module.css'
import { type FilterSection, type FilterSortController, filterSortController } from './filter-sort-controller.ts'
import { PriceSection } from './price-section.tsx'
import { registerFilters } from './register.ts'

services.load(registerAdvisorsServices)
services.load(registerFilters)

/** How the advisors of a list are sorted and filtered. What is chosen here is stored, and the list takes it from there. */
export default function FilterAndSortScreen() {
  const navigation = useNavigation()
  const page = usePage('filterAndSort')
  const { filterAndSortTopicIdKey: topicId = generalTopicId, filterAndSortFilterKey: topic = null } = page.extra ?? {}
  const controller = useController(filterSortController, topicId, topic)
  const { status, isCounting, advisorsCount } = useScreenState(controller)
  const isReady = status === 'ready'
  const load = () => controller.add({ type: 'load' })
  useReturn(() => status === 'failed' && load())

  useBackHandler(() => {
    controller.add({ type: 'closed' })
    return true
  })
  useReactions(controller, ({ navigateBack }) => navigateBack?.take(() => page.pop()))

  const leave = () => void navigation.back()
  return (
    <TopBarPage title="Filter & Sort" actions={<CloseButton onClick={leave} />}>
      <div className={style.body}>
        {isReady ? (
          <Choices controller={controller} topic={topic} />
        ) : (
          <AwaitedResultsView hasFailed={status === 'failed'} onRetry={load} />
        )}
      </div>
      <div className={style.bottom}>
        <Button
          kind="text"
          aria-label="Clear filter"
          disabled={!isReady}
          onClick={() => controller.add({ type: 'cleared' })}
        >
          Clear Filter
        </Button>
        <Button
          aria-label="Show advisors"
          disabled={!isReady}
          isBusy={isReady && isCounting}
          onClick={() => controller.add({ type: 'applied' })}
        >
          {showAdvisors(advisorsCount)}
        </Button>
      </div>
    </TopBarPage>
  )
}

const showAdvisors = (count: number | null) =>
  count === null ? 'Show Advisors' : `Show ${count > 500 ? '500+' : count} Advisors`

const optionsOf = <Value extends string>(members: readonly Value[], of: (member: Value) => { label: string }) =>
  members.map((value) => ({ value, label: of(value).label }))

const conversations = optionsOf(FilteredBy.members, FilteredBy.of)
const statuses = optionsOf(Status.members, Status.of)
const skills = optionsOf(Skills.members, Skills.of)
const specialties = optionsOf(Specialties.members, Specialties.of)
const tools = optionsOf(Tools.members, Tools.of)

function Choices({ controller, topic }: { controller: FilterSortController; topic: Filters | null }) {
  const { sorts, filter, canChooseOffers } = useScreenState(controller)
  const expand = (section: FilterSection) => (isExpanded: boolean) =>
    controller.add({ type: 'sectionToggled', section, isExpanded })
  return (
    <>
      <ChooseOne
        title="Sort By"
        hasLargeTitle
        options={sorts.map((sort) => ({ value: sort, label: sort.displayName }))}
        isChosen={({ id }) => id === filter.sortedBy?.id}
        onChoose={(sort) => controller.add({ type: 'sortChosen', sort })}
      />
      <h2 className={style.heading}>Filter By</h2>
      <ChooseOne
        title="Conversation"
        options={conversations}
        isChosen={(value) => value === filter.filteredBy}
        onChoose={(conversation) => controller.add({ type: 'conversationChosen', conversation })}
      />
      <ChooseOne
        title="Status"
        options={statuses}
        isChosen={(value) => value === filter.status}
        onChoose={(status) => controller.add({ type: 'statusChosen', status })}
      />
      <PriceSection controller={controller} />
      <ChooseMany
        title="Skills"
        options={skills}
        chosen={filter.skillsSet}
        fixed={Skills.find('id', topic?.skillId)}
        onToggle={(skill) => controller.add({ type: 'skillToggled', skill })}
        onExpand={expand('skills')}
      />
      <ChooseMany
        title="Specialties"
        options={specialties}
        chosen={filter.specialtiesSet}
        onToggle={(specialty) => controller.add({ type: 'specialtyToggled', specialty })}
        onExpand={expand('specialties')}
      />
      <ChooseMany
        title="Tools"
        options={tools}
        chosen={filter.toolsSet}
        fixed={Tools.find('code', topic?.toolId)}
        onToggle={(tool) => controller.add({ type: 'toolToggled', tool })}
        onExpand={expand('tools')}
      />
      {canChooseOffers && (
        <>
          <h3 className={style.offers}>Offers</h3>
          <CheckRow checked={!!filter.dealsOnly} onChange={() => controller.add({ type: 'offersToggled' })}>
            Only Show Advisors with Offer
          </CheckRow>
        </>
      )}
    </>
  )
}
