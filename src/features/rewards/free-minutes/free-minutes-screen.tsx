import chevron from '@material-symbols/svg-400/rounded/chevron_right.svg?raw'
import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import timer from '@material-symbols/svg-400/rounded/timer.svg?raw'
import verified from '@material-symbols/svg-400/rounded/verified-fill.svg?raw'
import gift from '#assets/pictures/gift.svg'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import type { Offer } from '#data/models/offers.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { AwaitedResultsView, EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { Picture } from '#ui/layout/picture.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { registerRewards } from '../register.ts'
import { type FreeMinutesState, freeMinutesController } from './free-minutes-controller.ts'
import style from './free-minutes-screen.module.css'

services.load(registerRewards)

const love = 635

/** The minutes that the customer can talk for nothing, and with whom. */
export default function FreeMinutesScreen() {
  const navigation = useNavigation()
  const page = usePage()
  const load = { type: 'load' } as const
  const controller = useController(freeMinutesController)
  const { found, isLoading, hasFailed, isOpening } = useScreenState(controller)
  useReturn(() => controller.add(load))
  useReactions(controller, ({ listingToNavigateTo, failure }) => {
    listingToNavigateTo?.take(
      (keyListing) => void navigation.pushNamedRoute('advisorDetail', { extra: { keyListing } }),
    )
    failure?.take((error) => void showFailure(page, error))
  })
  const retry = { isRetrying: isLoading, onRetry: () => controller.add(load) }
  const total = found?.totalFreeMinutes ?? 0
  return (
    <TopBarPage title={total ? `${total} Free Minutes` : 'Free Minutes'}>
      {!found ? (
        <AwaitedResultsView hasFailed={hasFailed} {...retry} />
      ) : (
        <LoadingOverlay isLoading={isOpening}>
          <div className={style.body}>
            {hasFailed && <RetryLine message="Your free minutes couldn’t be loaded again." {...retry} />}
            {found.fromAdvisors.length || total ? (
              <Minutes
                found={found}
                onOpen={(listingId) => controller.add({ type: 'openFreeMinutesAdvisor', listingId })}
              />
            ) : (
              <EmptyResultsView
                image={gift}
                title="You're All Caught Up"
                message="Check back soon to explore special offers and free minutes from advisors"
              >
                <Button onClick={() => void navigation.pushNamedRoute('topics')}>Explore categories</Button>
              </EmptyResultsView>
            )}
          </div>
        </LoadingOverlay>
      )}
    </TopBarPage>
  )
}

interface MinutesProps {
  found: NonNullable<FreeMinutesState['found']>
  onOpen(listingId: number): void
}

function Minutes({ found: { totalFreeMinutes, fromAdvisors }, onOpen }: MinutesProps) {
  const navigation = useNavigation()
  const { links } = services.get(appConfig)
  const tips = fromAdvisors.length
    ? { title: 'Free Minutes', url: links.freeMinutes }
    : { title: 'Introductory Offers', url: links.promoMinutes }
  const showAdvisorsWithOffers = () => {
    const extra = { advisorListScreenTopicIdKey: love, dealsOnlyKey: true }
    void navigation.pushNamedRoute('advisorsListBottomNav', { extra })
  }
  return (
    <>
      <div className={style.header}>
        <h2>{totalFreeMinutes} Promo Minutes Left</h2>
        <IconButton
          icon={info}
          label="How free minutes work"
          onClick={() => void navigation.pushNamedRoute('freeMinutesTips', { extra: tips })}
        />
      </div>
      {fromAdvisors.length ? (
        <ul className={style.list}>
          {fromAdvisors.map((offer, place) => (
            // An advisor may have given minutes more than once.
            // biome-ignore lint/suspicious/noArrayIndexKey: they have no other
            <li key={place}>
              <AdvisorCard offer={offer} onOpen={onOpen} />
            </li>
          ))}
        </ul>
      ) : (
        <button type="button" className={style.card} onClick={showAdvisorsWithOffers}>
          <span className={style.verified}>
            <Icon svg={verified} size={20} />
          </span>
          <span className={style.about}>
            <strong>{totalFreeMinutes} Promo Minutes Left</strong>
            <span>The remaining minutes will apply to your next eligible reading</span>
          </span>
          <Icon svg={chevron} />
        </button>
      )}
    </>
  )
}

function AdvisorCard({
  offer: { advisor, freeMinutes, expireInDays },
  onOpen,
}: { offer: Offer } & Pick<MinutesProps, 'onOpen'>) {
  const name = advisor?.name ?? '-'
  const minutes = freeMinutes ?? 0
  return (
    <button type="button" className={style.card} disabled={!advisor?.id} onClick={() => advisor && onOpen(advisor.id)}>
      <Picture
        className={style.face}
        src={advisor?.profilePictureUrl}
        instead={<span className={style.face}>{name[0]?.toUpperCase()}</span>}
        width={32}
        height={32}
      />
      <span className={style.about}>
        <strong>{name}</strong>
        <span className={style.detail}>{advisor?.description ?? advisor?.listingTitle ?? '-'}</span>
        {expireInDays !== null && (
          <span className={style.end}>
            <Icon svg={timer} size={16} />
            Expires in {expireInDays} days
          </span>
        )}
      </span>
      <span className={style.minutes}>
        {minutes} min{minutes >= 2 && 's'}
      </span>
    </button>
  )
}
