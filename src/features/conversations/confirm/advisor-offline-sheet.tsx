import search from '@material-symbols/svg-400/rounded/search.svg?raw'
import { useNavigation } from '#core/navigation/index.ts'
import type { Listing } from '#data/models/listing.ts'
import { AdvisorAvatar } from '#features/advisors/index.ts'
import { capitalizeWords } from '#ui/capitalize-words.ts'
import { Button } from '#ui/controls/button.tsx'
import { MessagePage } from '#ui/layout/message-page.tsx'
import { notBilled } from '../not-billed.ts'

/** The advisor has left while the customer was about to begin. The only way leads on to others. */
export function AdvisorOfflineSheet({ listing }: { listing: Listing }) {
  const navigation = useNavigation()
  return (
    <MessagePage
      icon={<AdvisorAvatar pictureUrl={listing.picture} diameter={160} />}
      title={`${capitalizeWords(listing.advisor?.name ?? 'Your advisor')} Is Now Offline`}
      text={notBilled}
      footnote="You’re never charged until your advisor connects"
    >
      <Button icon={search} isWide onClick={() => navigation.navigateToRoute('topics')}>
        EXPLORE MORE ADVISORS
      </Button>
    </MessagePage>
  )
}
