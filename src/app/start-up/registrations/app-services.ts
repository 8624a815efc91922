import { analytics, messagingClient } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { apiClient, logWriter } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { pushService } from '#core/push/push-service.ts'
import { appConfig, marketingCampaigns, serviceSettings } from '#data/configuration.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { agreementRequest, userAgreements, withoutAnswers } from '#features/account/index.ts'
import { DeepLinkRouter, deepLinkRouter, type FindListing, PushTaps, pushTaps } from '#features/links/index.ts'
import {
  AppLifecycleCoordinatorController,
  appLifecycleCoordinatorController,
} from '../../lifecycle/app-lifecycle-coordinator-controller.ts'
import { UpdateCheck } from '../../lifecycle/update-check.ts'
import { BottomNavController, bottomNavController } from '../../shell/bottom-nav-controller.ts'
import { AppStartController, appStartController } from '../../splash/app-start-controller.ts'
import { splashGone } from '../../splash/splash-gone.ts'
import type { Ready } from './ready.ts'

export function registerAppServices(services: ServiceLocator, ready: Ready) {
  const { navigation, store, config, links, campaigns } = ready
  services.singleton(serviceSettings, () => ready.settings)
  services.singleton(appConfig, () => config)
  services.singleton(marketingCampaigns, () => campaigns)

  services.lazySingleton(deepLinkRouter, () => {
    const entryLinks = withoutAnswers(phone.entryLinks, config.signup.redirectUrl)
    const { topics } = config
    // The code for advisors comes with the first link to one of them.
    const findListing: FindListing = async (id) => {
      const { listings, registerAdvisorsServices } = await import('#features/advisors/index.ts')
      services.load(registerAdvisorsServices)
      return services.get(listings).fetchAdvisor(id)
    }
    return new DeepLinkRouter(
      links,
      topics,
      services.get(storedUser),
      entryLinks,
      services.get(logWriter),
      findListing,
      ready.settings.entryLinks,
    )
  })
  services.lazySingleton(pushTaps, () => {
    return new PushTaps({
      push: services.get(pushService),
      links: services.get(deepLinkRouter),
      messaging: services.get(messagingClient),
      user: services.get(storedUser),
      log: services.get(logWriter),
    })
  })
  services.factory(appStartController, () => new AppStartController(store, services.get(storedUser)))
  services.lazySingleton(bottomNavController, () => new BottomNavController(services.get(analytics)))
  services.lazySingleton(appLifecycleCoordinatorController, () => {
    return new AppLifecycleCoordinatorController({
      analytics: services.get(analytics),
      updates: new UpdateCheck(services.get(apiClient), phone, services.get(appLogger)),
      user: services.get(storedUser),
      agreements: services.get(userAgreements),
      agreementRequest: services.get(agreementRequest),
      links: services.get(deepLinkRouter),
      pushes: services.get(pushTaps),
      hasArrived: () => splashGone(navigation),
    })
  })
}
