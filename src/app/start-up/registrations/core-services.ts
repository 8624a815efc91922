import {
  analytics,
  conversions,
  crashReports,
  customerReports,
  MessagingClient,
  messagingClient,
  Reports,
  reports,
  sessionRecording,
} from '#core/analytics/index.ts'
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
  type Interceptor,
  identification,
  logWriter,
  marketplaceInterceptors,
} from '#core/network/index.ts'
import { paymentPlugins, phone, phonePayments } from '#core/platform/index.ts'
import { openPushService } from '#core/push/open-push-service.ts'
import { pushService } from '#core/push/push-service.ts'
import { RealTime, realTime } from '#core/realtime/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock, MarketplaceClock, traffic } from '#core/timing/index.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { logOut } from '#features/account/index.ts'
import { environment } from '../../configuration/remote-entries.ts'
import { reportAppError } from '../error-hooks.ts'
import type { Ready } from './ready.ts'

export function registerCoreServices(services: ServiceLocator, { store, config, settings }: Ready) {
  const { apiURL, hmacSecret } = config.network

  const marketplaceClock = new MarketplaceClock()
  services.singleton(clock, () => marketplaceClock)
  services.singleton(appLogger, () => consoleLogger)
  services.singleton(securedStore, () => store)

  services.singleton(connectivityWatcher, () => {
    // The first page opens with its answer.
    const ask = (...call: Parameters<typeof fetch>) => traffic.during(fetch(...call))
    return new ConnectivityWatcher({ address: apiURL, phone, fetch: ask })
  })
  services.lazySingleton(apiClient, () => {
    const interceptors = marketplaceInterceptors({
      store,
      phone,
      clock: marketplaceClock,
      signingSecret: hmacSecret,
      connectivity: services.get(connectivityWatcher),
      endSignIn: () => services.get(logOut).endSignIn(),
      logError: (text) => services.get(logWriter).logError(text),
    })
    return new ApiClient(apiURL, { interceptors, report: reportAppError, traffic })
  })
  services.lazySingleton(graphqlClient, () => {
    return new GraphqlClient(new ApiClient(apiURL, { interceptors: identification(store, phone), traffic }))
  })
  services.lazySingleton(geoIpClient, () => {
    // Whoever asks it does without its answer.
    const report = (error: unknown) => services.get(appLogger).error(`The country look-up failed: ${error}`)
    return new ApiClient(settings.countryLookupURL, { report })
  })
  services.lazySingleton(logWriter, () => {
    return new ClientLogSender({
      api: services.get(apiClient),
      phone,
      customer: () => services.get(storedUser).getStoredUser(),
    })
  })
  services.lazySingleton(realTime, () => {
    const connectivity = services.get(connectivityWatcher)
    return new RealTime({ address: settings.realTimeURL, retries: config.pubNub, phone, connectivity })
  })

  services.lazySingleton(phonePayments, () => {
    return paymentPlugins(phone.name, settings.phoneServicesURL, config.androidAppPackageName)
  })
  services.lazySingleton(pushService, () => {
    return openPushService({
      platform: phone.name,
      address: settings.phoneServicesURL,
      store,
      onNewToken: () => services.get(reports).renewPushToken(),
    })
  })
  services.lazySingleton(messagingClient, () => {
    const key: Interceptor = {
      onRequest({ headers }) {
        headers.api_key = config.iterable.apiKey
      },
    }
    return new MessagingClient({
      api: new ApiClient(settings.messagingURL, { interceptors: [key], patience: 30_000 }),
      platform: phone.name,
      applicationNames: { android: config.androidAppPackageName, ios: config.iosAppPackageName },
      pushToken: () => services.get(pushService).fetchPushToken(),
    })
  })

  services.lazySingleton(reports, () => {
    return new Reports({
      ...settings,
      settings: config,
      environment,
      phone,
      api: services.get(apiClient),
      geoIp: services.get(geoIpClient),
      messaging: services.get(messagingClient),
      log: services.get(logWriter),
      clock: marketplaceClock,
    })
  })
  services.lazySingleton(analytics, () => services.get(reports))
  services.lazySingleton(conversions, () => services.get(reports))
  services.lazySingleton(crashReports, () => services.get(reports))
  services.lazySingleton(customerReports, () => services.get(reports))
  services.lazySingleton(sessionRecording, () => services.get(reports))
}
