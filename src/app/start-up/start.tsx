import type { Root } from 'react-dom/client'
import { crashReports, reports, sessionRecording } from '#core/analytics/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { dropStrayTaps, loadScreen } from '#core/navigation/index.ts'
import { connectivityWatcher, logWriter, NetworkContext } from '#core/network/index.ts'
import { importInReach, phone } from '#core/platform/index.ts'
import { pushService } from '#core/push/push-service.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { traffic } from '#core/timing/index.ts'
import { json } from '#core/values/index.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { logOut } from '#features/account/index.ts'
import { OccludedAreasContext } from '#ui/fields/occluded-areas.ts'
import { closeKeyboardOnTaps, keepFieldsFromZooming } from '#ui/touch/keyboard.ts'
import {
  loadAppConfig,
  loadDeepLinkConfig,
  loadMarketingCampaigns,
  loadServiceSettings,
} from '../configuration/load-configuration.ts'
import { RemoteConfigClient } from '../configuration/remote-config.ts'
import { RemoteConfigFiles } from '../configuration/remote-config-files.ts'
import { environment, remoteEntries } from '../configuration/remote-entries.ts'
import { AppLifecycle } from '../lifecycle/app-lifecycle.tsx'
import { appLifecycleCoordinatorController } from '../lifecycle/app-lifecycle-coordinator-controller.ts'
import { followScreens, openNavigation } from '../root/navigation.ts'
import { RootView } from '../root/root-view.tsx'
import { splashGone } from '../splash/splash-gone.ts'
import { reportAppError, reportErrorsTo } from './error-hooks.ts'
import { errorReporter } from './error-reports.ts'
import { registerServices } from './register-services.ts'

/** Draws the app's first page. Until then the launch page's logo is in sight. */
export async function start(root: Root) {
  const navigation = openNavigation()
  // A screen that can't be loaded says so in its page's place.
  const firstScreen = loadScreen(navigation.top.route).catch(() => {})
  loadFonts()
  const settings = loadServiceSettings()
  const remote = new RemoteConfigClient(new RemoteConfigFiles(settings.remoteConfigURL, remoteEntries))
  const store = new SecuredStore(phone.vault)
  const links = loadDeepLinkConfig(remote)
  const [config, campaigns] = await Promise.all([
    loadAppConfig(remote, reportAppError),
    loadMarketingCampaigns(remote),
    // Says now whether the store can be reached at all.
    store.read('onboarding_status'),
  ])

  registerServices(services, { navigation, store, settings, config, links, campaigns })
  const { apiURL } = config.network
  services.get(appLogger).info(`app initialized!, flavor/environment = ${environment} , apiURL = ${apiURL}`)
  followScreens(navigation, (name) => services.get(sessionRecording).tagScreenName(name))
  reportErrorsTo(
    errorReporter({
      user: services.get(storedUser),
      log: services.get(logWriter),
      crashReports: services.get(crashReports),
      screenRoute: () => navigation.top.location,
    }),
  )
  await services.get(logOut).finishLeaving()
  endLeftOverChat(store).catch(reportAppError)
  void services.get(connectivityWatcher).start()
  const coordinator = services.get(appLifecycleCoordinatorController)
  coordinator.add({ type: 'appStarted' })

  await firstScreen
  root.render(
    <OccludedAreasContext value={services.get(sessionRecording)}>
      <NetworkContext value={services.get(connectivityWatcher)}>
        <RootView navigation={navigation}>
          <AppLifecycle coordinator={coordinator} />
        </RootView>
      </NetworkContext>
    </OccludedAreasContext>,
  )
  closeKeyboardOnTaps()
  dropStrayTaps()
  keepFieldsFromZooming()

  await splashGone(navigation)
  await traffic.calm()
  // Whoever goes back finds these pages ready.
  for (const { route } of navigation.pages) loadScreen(route).catch(() => {})
  followUpPayment(store).catch(reportAppError)
  reportWhoIsHere().then(showUnreadOnIcon).catch(reportAppError)
}

/** From now on the number on the app's icon follows what the customer hasn't read. Comes once there is a network. */
async function showUnreadOnIcon() {
  const { appBadge, registerMessageServices } = await importInReach(() => import('#features/messages/index.ts'))
  services.load(registerMessageServices)
  services.get(appBadge)
}

/** A chat that was open when the app went is still being paid for. */
async function endLeftOverChat(store: SecuredStore) {
  if (!(await store.read('unfinished_chat', json))) return
  const { registerChatSessions, unfinishedChats } = await importInReach(() => import('#features/chat/index.ts'))
  services.load(registerChatSessions)
  // The phone may still say that the chat will end soon.
  void services.get(pushService).cancelChatNotification()
  await services.get(unfinishedChats).finishLeftOver()
}

/** A payment that was on its way when the app went may have arrived all the same. */
async function followUpPayment(store: SecuredStore) {
  if (!(await store.read('open_charge', json))) return
  const { followUpPayment } = await importInReach(() => import('#features/payments/charging/follow-up.ts'))
  await followUpPayment()
}

/** A font that is asked for by its first text lets that text appear in another one, and jump. */
function loadFonts() {
  // Without them the phone's own letters stay.
  for (const font of document.fonts) font.load().catch(() => {})
}

/** Loads the clients of the outside services, now that they keep nobody waiting. */
async function reportWhoIsHere() {
  const customer = await services
    .get(storedUser)
    .getStoredUser()
    .catch(() => null)
  const outside = services.get(reports)
  if (customer) outside.assignUser(customer, { to: ['analytics', 'messaging'] })
  else outside.welcomeVisitor()
  await outside.start()
}
