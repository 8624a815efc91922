import arranged from '@material-symbols/svg-400/rounded/calendar_clock.svg?raw'
import warning from '@material-symbols/svg-400/rounded/error.svg?raw'
import transcripts from '@material-symbols/svg-400/rounded/forum.svg?raw'
import help from '@material-symbols/svg-400/rounded/help.svg?raw'
import leave from '@material-symbols/svg-400/rounded/logout.svg?raw'
import mail from '@material-symbols/svg-400/rounded/mail.svg?raw'
import notifications from '@material-symbols/svg-400/rounded/notifications.svg?raw'
import feedback from '@material-symbols/svg-400/rounded/rate_review.svg?raw'
import transactions from '@material-symbols/svg-400/rounded/receipt_long.svg?raw'
import offers from '@material-symbols/svg-400/rounded/sell.svg?raw'
import settings from '@material-symbols/svg-400/rounded/settings.svg?raw'
import rewards from '@material-symbols/svg-400/rounded/workspace_premium.svg?raw'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { inbox, promptForPush } from '#features/messages/index.ts'
import { AccountMenuRow } from '#ui/controls/account-menu-row.tsx'
import { showFailure, showMessageDialog, tellAnywhere } from '#ui/dialogs/index.ts'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useNetworkNotices } from '#ui/notices/index.ts'
import { AccountHeader } from './account-header.tsx'
import { accountPageController, type PageBehind } from './account-page-controller.ts'
import { BalanceCard } from './balance-card.tsx'
import { MenuList, MenuTitle } from './menu-list.tsx'
import { registerAccountPage } from './register.ts'

services.load(registerAccountPage)

const source = 'add_funds_myaccount'

/** The way to everything that is the customer's own. */
export default function AccountScreen() {
  const navigation = useNavigation()
  const page = usePage('account')
  const taps = page.keep(TapThrottle, () => new TapThrottle())
  const attention = services.get(accountAttentionController)
  const controller = useController(accountPageController, tellAnywhere())
  const { header, hasRewards, isLoading, hasBalanceFailed } = useScreenState(controller)
  const { unreadMails, getsNoTexts, hasNothingToPayWith } = useScreenState(attention)
  const unreadNotifications = useScreenState(services.get(inbox), ({ unread }) => unread)
  useNetworkNotices()

  const load = () => controller.add({ type: 'load' })
  useReturn(() => {
    load()
    attention.add({ type: 'refresh' })
  })

  useReactions(controller, ({ wayToFunds, failure, settled }) => {
    wayToFunds?.take((way) => {
      if (way === 'addFunds') void navigation.pushNamedRoute(way, { extra: { source } })
      else void navigation.pushNamedRoute(way, { extra: { mode: 'add', source } })
    })
    failure?.take((error) => void showFailure(page, error))
    settled?.take(() => {
      if (!controller.state.isLoading) void promptForPush(navigation, page)
    })
  })

  const open = (name: PageBehind) => {
    controller.add({ type: 'pageTapped', page: name })
    if (name === 'myOffers') void navigation.pushNamedRoute(name, { extra: { hasBackArrowKey: true } })
    else void navigation.pushNamedRoute(name)
  }
  const calmly = (name: PageBehind) => () => taps.run(() => open(name))

  async function logOut() {
    controller.add({ type: 'logOutTapped' })
    const answer = await showMessageDialog(page, {
      title: 'Log Out',
      message: 'Are you sure you want to log out from Vixo?',
      confirmText: 'Log Out',
      secondText: 'Cancel',
    })
    controller.add({ type: answer === 'confirm' ? 'logOutConfirmed' : 'logOutCancelled' })
  }

  return (
    <TopBarPage title="My Account">
      <LoadingOverlay isLoading={isLoading}>
        <MenuList>
          <AccountHeader header={header} onEdit={calmly('updateAccount')} />

          <MenuTitle>Balance & History</MenuTitle>
          <BalanceCard
            hasFailed={hasBalanceFailed}
            onRetry={load}
            onAddFunds={() => taps.run(() => controller.add({ type: 'addFundsTapped' }))}
          />
          <AccountMenuRow title="Transactions History" icon={transactions} onTap={calmly('transaction')} />
          {hasRewards && <AccountMenuRow title="Vixo Rewards" icon={rewards} onTap={() => open('rewards')} />}

          <MenuTitle>Communication</MenuTitle>
          <AccountMenuRow
            title="Notifications"
            icon={notifications}
            badgeCount={unreadNotifications ?? 0}
            onTap={calmly('notificationsAndOffers')}
          />
          <AccountMenuRow title="My Offers" icon={offers} onTap={calmly('myOffers')} />
          <AccountMenuRow title="Feedback Center" icon={feedback} onTap={calmly('feedbackCenter')} />
          <AccountMenuRow title="Arranged Conversations" icon={arranged} onTap={calmly('arrangeConversationList')} />
          <AccountMenuRow title="Messages" icon={mail} badgeCount={unreadMails ?? 0} onTap={() => open('mail')} />
          <AccountMenuRow title="Chat Transcripts" icon={transcripts} onTap={calmly('chatTranscript')} />

          <MenuTitle>General</MenuTitle>
          <AccountMenuRow
            title="Settings"
            subtitle={
              header?.isSocialLogin
                ? 'SMS Notification, Payment Methods'
                : 'SMS Notification, Payment Methods, Reset Password'
            }
            icon={settings}
            warningIcon={getsNoTexts || hasNothingToPayWith ? warning : undefined}
            onTap={() => open('settings')}
          />
          <AccountMenuRow title="Help & Feedback" icon={help} onTap={calmly('helpAndFeedback')} />
          <AccountMenuRow title="Log Out" icon={leave} onTap={() => taps.run(() => void logOut())} />
        </MenuList>
      </LoadingOverlay>
    </TopBarPage>
  )
}
