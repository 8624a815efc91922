import person from '@material-symbols/svg-400/rounded/person.svg?raw'
import search from '@material-symbols/svg-400/rounded/search.svg?raw'
import { type ReactNode, useEffect, useRef } from 'react'
import getStarted from '#assets/pictures/get-started.svg'
import noResults from '#assets/pictures/no-results.svg'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { generalTopicId } from '#data/topic-catalogue.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { SearchField } from '#ui/fields/search-field.tsx'
import type { FieldHandle } from '#ui/fields/use-text.ts'
import { EmptyResultsView, FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { registerAdvisorsServices } from '../register.ts'
import { registerSearch } from './register.ts'
import { searchController } from './search-controller.ts'
import style from './search-screen.module.css'

services.load(registerAdvisorsServices)
services.load(registerSearch)

/** Finds advisors by words. A topic that it is opened with is the one whose advisors are listed in the end. */
export default function SearchScreen() {
  const navigation = useNavigation()
  const page = usePage<'topicsSearch' | 'favoriteSearch' | 'categorySearch'>()
  const controller = useController(searchController)
  const field = useRef<FieldHandle>(null)

  useEffect(() => field.current!.focus(), [])

  useReactions(controller, ({ navigateToADP, navigateSuggestion, advisorError }) => {
    navigateToADP?.take((listing) => {
      void navigation.pushNamedRoute('advisorDetail', { extra: { keyListing: listing } })
    })
    navigateSuggestion?.take((text) => {
      const topicId = 'searchTopicIdKey' in page.params && Number(page.params.searchTopicIdKey)
      const extra = { advisorListScreenTopicIdKey: topicId || generalTopicId, advisorListScreenSuggestion: text }
      void navigation.pushNamedRoute('advisorsListBottomNav', { extra })
    })
    advisorError?.take((error) => void showFailure(page, error))
  })

  const chooseSuggestion = (text: string) => {
    field.current!.setText(text)
    controller.add({ type: 'suggestionTapped', text })
  }

  return (
    <TopBarPage
      title={
        <div className={style.field}>
          <h1 className={style.title}>Search</h1>
          <SearchField
            ref={field}
            label="Search for Advisors"
            onChange={(text) => controller.add({ type: 'typed', text })}
            onSearch={(text) => controller.add({ type: 'submitted', text })}
          />
        </div>
      }
    >
      <div className={style.body}>
        <Results onSuggestion={chooseSuggestion} />
      </div>
    </TopBarPage>
  )
}

function Results({ onSuggestion }: { onSuggestion(text: string): void }) {
  const controller = useController(searchController)
  const { isLoading, hasFailed, keyword, advisors, suggestions } = useScreenState(controller)
  const retry = () => controller.add({ type: 'searched', text: keyword })
  useReturn(() => hasFailed && retry())

  if (isLoading) return <LoadingResultsView />
  if (hasFailed) return <FailedResultsView onRetry={retry} />
  if (advisors.length === 0 && suggestions.length === 0) {
    return keyword ? (
      <EmptyResultsView
        image={noResults}
        title="No Advisors Found"
        message={'Please try different keywords to find\nadvisors matching your criteria'}
      />
    ) : (
      <EmptyResultsView
        image={getStarted}
        title="Get Started"
        message={'Find answers about love, relationships,\ncareers, family, and more'}
      />
    )
  }
  return (
    <>
      {advisors.length > 0 && (
        <Section title="Top Results">
          {advisors.map(({ listingId, advisorName }) => (
            <Row
              key={listingId}
              icon={person}
              isAdvisor
              onTap={() => controller.add({ type: 'advisorTapped', listingId })}
            >
              {advisorName}
            </Row>
          ))}
        </Section>
      )}
      {suggestions.length > 0 && (
        <Section title="Suggestions">
          {suggestions.map(({ suggestion }) => (
            <Row key={suggestion} icon={search} onTap={() => onSuggestion(suggestion)}>
              {suggestion}
            </Row>
          ))}
        </Section>
      )}
    </>
  )
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={style.section}>
    <h2>{title}</h2>
    <ul>{children}</ul>
  </section>
)

interface RowProps {
  icon: string
  isAdvisor?: boolean
  onTap(): void
  children: string
}

const Row = ({ icon, isAdvisor, onTap, children }: RowProps) => (
  <li>
    <button type="button" className={style.row} data-advisor={isAdvisor} onClick={onTap}>
      <Icon svg={icon} />
      <span>{children}</span>
    </button>
  </li>
)
