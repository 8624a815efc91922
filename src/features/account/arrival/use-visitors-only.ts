import { useEffect } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { closeSignIn } from './close-sign-in.ts'

/** For pages that make no sense to a customer who is signed in: they go on at once, as if they had just signed in. */
export function useVisitorsOnly() {
  const navigation = useNavigation()
  const page = usePage()
  useEffect(() => {
    const goOn = (isSignedIn: boolean) => isSignedIn && closeSignIn(navigation, page, true)
    void services.get(storedUser).hasStoredUser().then(goOn)
  }, [navigation, page])
}
