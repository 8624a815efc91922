import { analytics } from '#core/analytics/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import { type TopicEntry, topicEntries } from '#data/topic-catalogue.ts'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { registerAdvisorsServices } from '../register.ts'
import { TopicRow } from './topic-row.tsx'
import style from './topics.module.css'

services.load(registerAdvisorsServices)

export default function MoreTopicsScreen() {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()

  const openTopic = ({ id, title }: TopicEntry) => {
    services.get(analytics).trackEvent('Category Clicked', { category: title })
    void navigation.pushNamedRoute('advisorsListBottomNav', {
      extra: { advisorListScreenTopicIdKey: id, advisorListScreenTopicTitleKey: title },
    })
  }

  return (
    <TopBarPage title="More Topics">
      <div className={style.body}>
        <ul className={style.topics}>
          {topicEntries(services.get(appConfig).topics.moreTopics).map((topic) => (
            <TopicRow key={topic.id} topic={topic} onTap={() => whenOnline(() => openTopic(topic))} />
          ))}
        </ul>
      </div>
    </TopBarPage>
  )
}
