import { useState } from 'react'
import noFavorites from '#assets/pictures/no-favorites.svg'
import noResults from '#assets/pictures/no-results.svg'
import { Button } from '#ui/controls/button.tsx'
import { CheckRow } from '#ui/controls/choice-rows.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import { State, States } from '#ui/gallery/states.tsx'
import { AppTopBar } from './app-top-bar.tsx'
import { EmptyResultsView, FailedResultsView, LoadingResultsView } from './empty-results-view.tsx'
import { LoadingOverlay } from './loading-overlay.tsx'
import { PromoStrip } from './promo-strip.tsx'
import { RetryLine } from './retry-line.tsx'
import { ScrollingBody } from './scrolling-body.tsx'
import { SearchActionButton } from './search-action-button.tsx'
import { TrustBadges } from './trust-badges.tsx'

const nothing = () => {}

export default function PagePartStates() {
  const [isLoading, setLoading] = useState(false)
  const load = () => {
    setLoading(true)
    setTimeout(() => setLoading(false), 2000)
  }
  return (
    <States>
      <State name="Top bars" isFull>
        <AppTopBar title="Advisor Profile" onBack={nothing} />
        <AppTopBar title="My Favorite Advisors" actions={<SearchActionButton onClick={nothing} />} />
        <AppTopBar title="Match with Advisor" isCentered onBack={nothing} />
        <AppTopBar title="Filter & Sort" onBack={nothing} actions={<CloseButton onClick={nothing} />} />
        <AppTopBar title="Expiration Time" onBack={nothing} actions={<Button kind="text">Apply</Button>} />
      </State>
      <State name="Promo strips" isFull>
        <PromoStrip message="Session Fee waived on 20+ minutes!" actionText="Connect" onTap={nothing} />
        <PromoStrip message="You've earned waived session fees for a limited time." />
      </State>
      <State name="Nothing found" isFull>
        <EmptyResultsView
          image={noResults}
          title="No Advisors Found"
          message={'Please try different keywords to find\nadvisors matching your criteria'}
        />
      </State>
      <State name="Nothing there yet, with a way on" isFull>
        <EmptyResultsView
          image={noFavorites}
          title="No Favorites yet!"
          message="Heart your advisors to add to your favorites"
        >
          <Button isWide>Explore Advisors</Button>
        </EmptyResultsView>
      </State>
      <State name="Failed" isFull>
        <FailedResultsView onRetry={nothing} />
      </State>
      <State name="Failed, beside what is there" isFull>
        <RetryLine message="The reviews couldn’t be loaded." onRetry={nothing} />
      </State>
      <State name="Not known yet" isFull>
        <LoadingResultsView />
      </State>
      <State name="Loading overlay, two seconds after a tap" isFull>
        <LoadingOverlay isLoading={isLoading}>
          <div style={{ padding: 32, background: 'var(--beige)' }}>
            <Button onClick={load}>Load</Button>
          </div>
        </LoadingOverlay>
      </State>
      <State name="Scrolling body with a fixed bottom part" isFull>
        <div style={{ display: 'grid', height: 240, background: 'var(--surface-grey)' }}>
          <ScrollingBody bottom={<Button isWide>Save</Button>}>
            {['Love', 'Career', 'Family', 'Health', 'Money', 'Travel'].map((topic) => (
              <CheckRow key={topic}>{topic}</CheckRow>
            ))}
          </ScrollingBody>
        </div>
      </State>
      <State name="Below a form that takes a card" isFull>
        <TrustBadges />
      </State>
      <State name="Progress ring">
        <ProgressRing />
      </State>
    </States>
  )
}
