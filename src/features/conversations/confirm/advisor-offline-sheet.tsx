import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import search from '@material-symbols/svg-400/rounded/search.svg?raw'
import { useNavigation } from '#core/navigation/index.ts'
import type { Listing } from '#data/models/listing.ts'
import { AdvisorAvatar } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { notBilled } from '../not-billed.ts'
import style from './advisor-offline-sheet.module.css'

const capitalized = (name: string) =>
  name
    .split(/\s+/)
    .map((word) => word.slice(0, 1).toUpperCase() + word.slice(1).toLowerCase())
    .join(' ')

/** The advisor has left while the customer was about to begin. The only way leads on to others. */
export function AdvisorOfflineSheet({ listing }: { listing: Listing }) {
  const navigation = useNavigation()
  return (
    <div className={style.sheet}>
      <AdvisorAvatar pictureUrl={listing.profilePictureUrl ?? listing.pictureURL} diameter={160} />
      <h2 className={style.title}>{capitalized(listing.advisor?.name ?? 'Your advisor')} Is Now Offline</h2>
      <p className={style.text}>{notBilled}</p>
      <Button icon={search} isWide className={style.action} onClick={() => navigation.navigateToRoute('topics')}>
        Explore More Advisors
      </Button>
      <p className={style.note}>
        <Icon svg={info} size={20} />
        You’re never charged until your advisor connects
      </p>
    </div>
  )
}
