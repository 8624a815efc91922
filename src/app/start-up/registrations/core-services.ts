import { analytics } from '#core/analytics/analytics.ts'
import { CrashReports, crashReports } from '#core/analytics/crash-reports.ts'
import { ProductAnalytics } from '#core/analytics/product-analytics.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger, consoleLogger } from '#core/logger/app-logger.ts'
import {
  ApiClient,
  apiClient,
  ClientLogSender,
  ConnectivityWatcher,
  connectivityWatcher,
  GraphqlClient,
  geoIpClient,
  graphqlClient,
  identification,
  logWriter,
  marketplaceInterceptors,
} from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { logOut, storedUser } from '#features/account/index.ts'
import { appLifecycleCoordinatorController } from '../../lifecycle/app-lifecycle-coordinator-controller.ts'
import { reportAppError } from '../error-hooks.ts'
import type { Ready } from './ready.ts'

export function registerCoreServices(services: ServiceLocator, { store, config, settings, startLater }: Ready) {
  const { apiURL, hmacSecret } = config.network

  services.singleton(appLogger, () => consoleLogger)
  services.singleton(securedStore, () => store)

  services.singleton(connectivityWatcher, () => new ConnectivityWatcher({ address: apiURL, phone }))
  services.lazySingleton(apiClient, () => {
    const interceptors = marketplaceInterceptors({
      store,
      phone,
      signingSecret: hmacSecret,
      connectivity: services.get(connectivityWatcher),
      endSignIn: async () => {
        const hadCustomer = await services.get(logOut).endSignIn()
        if (hadCustomer) services.get(appLifecycleCoordinatorController).add({ type: 'signInEnded' })
        return hadCustomer
      },
      logError: (text) => services.get(logWriter).logError(text),
    })
    return new ApiClient(apiURL, { interceptors, report: reportAppError })
  })
  services.lazySingleton(graphqlClient, () => {
    return new GraphqlClient(new ApiClient(apiURL, { interceptors: identification(store, phone) }))
  })
  services.lazySingleton(geoIpClient, () => new ApiClient(settings.countryLookupURL))
  services.lazySingleton(logWriter, () => {
    return new ClientLogSender({
      api: services.get(apiClient),
      phone,
      customer: () => services.get(storedUser).getStoredUser(),
    })
  })

  services.singleton(crashReports, () => {
    const client = new CrashReports(config.analytics.sentryDSN, services.environment)
    startLater(client)
    return client
  })
  services.singleton(analytics, () => {
    const token = config.analytics.mixpanelNewInstanceToken
    const client = new ProductAnalytics({ address: settings.productAnalyticsURL, token }, phone)
    startLater(client)
    return client
  })
}
