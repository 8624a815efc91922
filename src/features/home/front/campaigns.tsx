import broken from '@material-symbols/svg-400/rounded/broken_image.svg?raw'
import { useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { type PageStack, useNavigation } from '#core/navigation/index.ts'
import { appConfig, marketingCampaigns, serviceSettings } from '#data/configuration.ts'
import { followContentLink } from '#features/links/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { Picture } from '#ui/layout/picture.tsx'
import { Carousel } from '#ui/motion/carousel.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { isLink, isPlace } from './campaign-places.ts'
import style from './campaigns.module.css'
import { makeSlides, type Slide } from './slides.ts'
import { useHome } from './use-home.ts'

const interval = 5_000
const duration = 800

/** The campaigns that have something for this customer. */
export function CampaignCarousel() {
  const navigation = useNavigation()
  const home = useHome()
  const whenOnline = useWhenOnline()
  const discounts = useScreenState(home, ({ discounts }) => discounts)
  const [page, setPage] = useState(0)
  if (!discounts) return null

  const { marketingCampaignList } = services.get(marketingCampaigns)
  const slides = makeSlides(
    marketingCampaignList,
    discounts,
    services.get(appConfig).topics,
    services.get(serviceSettings),
  ).filter(({ destination }) => !destination || isPlace(navigation, destination))
  if (slides.length === 0) return null

  const open = (slide: Slide) => {
    home.add({ type: 'slideTapped', campaignName: slide.campaignName })
    void follow(navigation, slide)
  }
  return (
    <div className={style.campaigns}>
      <Carousel
        label="Campaigns"
        page={Math.min(page, slides.length - 1)}
        onPage={setPage}
        interval={interval}
        duration={duration}
        easing="cubic-bezier(0.4, 0, 0.2, 1)"
      >
        {slides.map((slide) => (
          <button
            key={slide.campaignName}
            type="button"
            className={style.slide}
            onClick={() => whenOnline(() => open(slide))}
          >
            <Picture className={style.picture} src={slide.imageUrl} instead={<NoPicture />} />
            <span className={style.words}>
              <span className={style.title}>{slide.title}</span>
              <span className={style.description}>{slide.description}</span>
            </span>
          </button>
        ))}
      </Carousel>
    </div>
  )
}

const NoPicture = () => (
  <span className={style.broken}>
    <Icon svg={broken} size={40} />
  </span>
)

async function follow(navigation: PageStack, { topic, discounts, destination }: Slide) {
  if (discounts) {
    const { campaignGuid, longTitle } = discounts
    const extra = { advisorListScreenTopicTitleKey: longTitle, advisorListScreenDiscountKey: true }
    return navigation.pushNamedRoute('advisorsListBottomNav', { extra: { ...extra, campaignGuidKey: campaignGuid } })
  }
  if (topic) {
    const extra = { advisorListScreenTopicIdKey: topic.id, advisorListScreenTopicTitleKey: topic.title }
    return navigation.pushNamedRoute('advisorsListBottomNav', { extra })
  }
  if (!destination) return
  if (!isLink(destination)) return navigation.pushNamedRoute(destination as 'topics')
  await followContentLink(destination, navigation)
}
