import chevron from '@material-symbols/svg-400/rounded/chevron_right.svg?raw'
import type { TopicEntry } from '#data/topic-catalogue.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { topicPictures } from './topic-pictures.ts'
import style from './topic-row.module.css'

interface Props {
  topic: TopicEntry
  onTap(): void
}

export const TopicRow = ({ topic: { id, title }, onTap }: Props) => (
  <li>
    <button type="button" className={style.row} onClick={onTap}>
      {topicPictures[id] && <img src={topicPictures[id]} alt="" width={40} height={40} />}
      <span className={style.title}>{title}</span>
      <Icon svg={chevron} size={20} />
    </button>
  </li>
)
