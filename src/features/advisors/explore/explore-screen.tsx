import { useCallback } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { loadScreen, useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { type TopicEntry, topicEntries } from '#data/topic-catalogue.ts'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import { SearchActionButton } from '#ui/layout/search-action-button.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useNetworkNotices, useWhenOnline } from '#ui/notices/index.ts'
import { OfferBannerCard } from '../banners/offer-banner-card.tsx'
import { WaivedFeeBanner } from '../banners/waived-fee-banner.tsx'
import { WithBanners } from '../banners/with-banners.tsx'
import { storedFilters } from '../listings/stored-filters.ts'
import { registerAdvisorsServices } from '../register.ts'
import { exploreController } from './explore-controller.ts'
import { registerExplore } from './register.ts'
import { TopicRow } from './topic-row.tsx'
import style from './topics.module.css'

services.load(registerAdvisorsServices)
services.load(registerExplore)

const moreTopics = 0
const banners = ['offer', 'sessionFee'] as const

/** Asks what the customer wants advice about. */
export default function ExploreScreen() {
  const navigation = useNavigation()
  const controller = useController(exploreController)
  const eligibility = useScreenState(controller, ({ sessionFeeEligibility }) => sessionFeeEligibility)
  const whenOnline = useWhenOnline()
  useNetworkNotices()
  useReturn(() => controller.add({ type: 'load' }))
  // The next tap opens a list, and may come soon. By then it has its screen, and its filter is written down.
  const prepareList = useCallback(async () => {
    await loadScreen(navigation.routes.advisorsListBottomNav)
    await services.get(storedFilters).loadFilterParamsFor(await services.get(storedUser).getStoredUser())
  }, [navigation])
  useAfterFirstPaint(prepareList, true)

  const openTopic = ({ id, title }: TopicEntry) => {
    controller.add({ type: 'topicTapped', title })
    const extra = { advisorListScreenTopicIdKey: id, advisorListScreenTopicTitleKey: title }
    if (id === moreTopics) void navigation.pushNamedRoute('moreTopics')
    else void navigation.pushNamedRoute('advisorsListBottomNav', { extra })
  }
  const search = () => {
    controller.add({ type: 'searchTapped' })
    void navigation.pushNamedRoute('topicsSearch')
  }

  return (
    <TopBarPage title="Get Advice" onBack={null} actions={<SearchActionButton onClick={search} />}>
      <WithBanners kinds={banners}>
        <div className={style.body}>
          <OfferBannerCard />
          <WaivedFeeBanner eligibility={eligibility} />
          <h2 className={style.question}>{'What type of psychic advice are\nyou looking for?'}</h2>
          <ul className={style.topics}>
            {topicEntries(services.get(appConfig).topics.mainTopics).map((topic) => (
              <TopicRow key={topic.id} topic={topic} onTap={() => whenOnline(() => openTopic(topic))} />
            ))}
          </ul>
        </div>
      </WithBanners>
    </TopBarPage>
  )
}
