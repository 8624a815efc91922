import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { AdvisorAvatar, decimalText } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { StarView } from '#ui/controls/stars.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { notBilled } from '../not-billed.ts'
import style from './call.module.css'

export default function CallNotConnectedScreen() {
  const navigation = useNavigation()
  const page = usePage('callNotConnected')
  const { advisor, picture, starRating, reviewCount } = page.extra.listing
  return (
    <TopBarPage
      title={
        <h1 className={style.bar}>
          <Icon svg={call} /> Call Advisor
        </h1>
      }
      onBack={null}
      actions={<CloseButton onClick={() => page.pop()} />}
    >
      <ScrollingBody
        bottom={
          <Button isWide onClick={() => navigation.navigateToRoute('topics')}>
            Explore More Advisors
          </Button>
        }
      >
        <div className={style.advisor}>
          <AdvisorAvatar pictureUrl={picture} diameter={68} />
          <div>
            <h2 className={style.name}>{advisor?.name ?? '-'}</h2>
            <p className={style.rating}>
              {decimalText(starRating ?? 0)} <StarView rating={starRating ?? 0} size={14} /> ({reviewCount}) Reviews
            </p>
          </div>
        </div>
        <div className={style.sorry}>
          <h2 className={style.title}>So sorry!</h2>
          <p className={style.text}>{notBilled}</p>
        </div>
      </ScrollingBody>
    </TopBarPage>
  )
}
