import { services } from '#core/locator/service-locator.ts'
import type { PageStack } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'

/** Opens the form for a new card: the processor's own where that is enabled. Answers whether a card is stored now. */
export async function openNewCard(navigation: PageStack): Promise<boolean> {
  const { isEnabled } = services.get(appConfig).checkoutConfig
  return (await navigation.pushNamedRoute(isEnabled ? 'addUpdateCardWeb' : 'addUpdateCard')) === true
}
