import { analytics, conversions } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { apiClient, connectivityWatcher } from '#core/network/index.ts'
import { phone, phonePayments } from '#core/platform/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { appConfig, serviceSettings } from '#data/configuration.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { countries, registerCountries } from '#data/customer/countries.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { offers } from '#data/customer/offers.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { deepLinkRouter } from '#features/links/index.ts'
import { tellAnywhere, wholeApp } from '#ui/dialogs/index.ts'
import { dollars } from '#ui/money/dollars.ts'
import { showAppSnackBar } from '#ui/notices/index.ts'
import { AddFundsController, addFundsController } from './add-funds/add-funds-controller.ts'
import { AvsCardController, avsCardController } from './cards/avs-card-controller.ts'
import { CardConfirmController, cardConfirmController } from './cards/card-confirm-controller.ts'
import { CardController, cardController } from './cards/card-controller.ts'
import { showCardFailure } from './cards/card-refusals.ts'
import { CardScanner, cardScanner } from './cards/card-scanner.ts'
import { Cards, cards } from './cards/cards.ts'
import { AccountChecks, accountChecks } from './charging/account-checks.ts'
import { AttachedOffers, attachedOffers } from './charging/attached-offers.ts'
import { Cashier, cashier, type PaymentQuestions } from './charging/cashier.ts'
import { DeviceRisk, deviceRisk } from './charging/device-risk.ts'
import { Funds, funds } from './charging/funds.ts'
import { LastCharge } from './charging/last-charge.ts'
import { WalletPayments, walletPayments } from './charging/wallet-payments.ts'
import { ConversationFunds, conversationFundsController } from './funds-step/conversation-funds.ts'
import { FundsStepController, type FundsStepPlace } from './funds-step/funds-step-controller.ts'
import { Recharge, rechargeController } from './funds-step/recharge.ts'
import { TalkPrices, talkPrices } from './funds-step/talk-prices.ts'
import { MethodChanges, methodChanges } from './methods/method-changes.ts'
import { PaymentMethodsController, paymentMethodsController } from './methods/payment-methods-controller.ts'
import { EditPayPalController, editPayPalController } from './pay-pal/edit-pay-pal-controller.ts'
import { PayPalAccounts, payPalAccounts } from './pay-pal/pay-pal-accounts.ts'

export function registerPayments(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.load(registerCountries)
  services.lazySingleton(deviceRisk, () => {
    const { checkoutConfig } = services.get(appConfig)
    return new DeviceRisk(services.get(phonePayments), checkoutConfig, services.get(appLogger), services.get(clock))
  })
  services.lazySingleton(accountChecks, () => new AccountChecks(services.get(storedUser), services.get(userAccounts)))
  services.lazySingleton(walletPayments, () => {
    return new WalletPayments({
      api: services.get(apiClient),
      wallet: services.get(phonePayments).wallet,
      settings: services.get(appConfig).walletPaymentsConfig.applePay,
      countries: services.get(countries),
      risk: services.get(deviceRisk),
      logger: services.get(appLogger),
      clock: services.get(clock),
    })
  })
  services.lazySingleton(methodChanges, () => {
    const changes = new MethodChanges({
      api: services.get(apiClient),
      user: services.get(storedUser),
      methods: services.get(paymentMethods),
      offers: services.get(offers),
      conversions: services.get(conversions),
      clock: services.get(clock),
    })
    changes.listen(() => services.get(accountAttentionController).add({ type: 'refresh' }))
    return changes
  })
  services.lazySingleton(payPalAccounts, () => {
    return new PayPalAccounts({
      api: services.get(apiClient),
      user: services.get(storedUser),
      changes: services.get(methodChanges),
      platform: phone.name,
      page: services.get(appConfig).network.payments.payPalRedirectURL,
      ownSite: (phone.name !== 'unknown' && services.get(serviceSettings).entryLinks[0]) || location.origin,
    })
  })
  services.lazySingleton(cards, () => {
    const [user, risk, changes] = [services.get(storedUser), services.get(deviceRisk), services.get(methodChanges)]
    return new Cards(services.get(apiClient), user, risk, changes, phone.name)
  })
  services.lazySingleton(talkPrices, () => {
    const [user, balance] = [services.get(storedUser), services.get(customerBalance)]
    return new TalkPrices(services.get(apiClient), user, balance, services.get(appLogger), services.get(clock))
  })
  services.factory(cashier, (ask) => {
    return new Cashier(services.get(funds), services.get(accountChecks), services.get(deepLinkRouter), ask)
  })

  services.lazySingleton(cardScanner, () => new CardScanner(services.get(phonePayments), services.get(appLogger)))
  services.factory(cardController, (cardId) => {
    return new CardController(
      {
        cards: services.get(cards),
        changes: services.get(methodChanges),
        countries: services.get(countries),
        scanner: services.get(cardScanner),
        analytics: services.get(analytics),
        showFailure: (error) => void showCardFailure(wholeApp, error),
      },
      cardId,
    )
  })
  services.factory(avsCardController, (cardId) => {
    return new AvsCardController(services.get(cards), services.get(countries), cardId)
  })
  services.factory(cardConfirmController, (cardId) => new CardConfirmController(services.get(cards), cardId))
  services.factory(addFundsController, (args, ask) => {
    return new AddFundsController(
      {
        user: services.get(storedUser),
        methods: services.get(paymentMethods),
        cards: services.get(cards),
        cashier: services.get(cashier, ask),
        now: () => services.get(clock).now(),
      },
      args,
    )
  })
  services.factory(paymentMethodsController, (args) => {
    return new PaymentMethodsController(
      {
        analytics: services.get(analytics),
        methods: services.get(paymentMethods),
        changes: services.get(methodChanges),
      },
      args,
    )
  })
  services.factory(editPayPalController, (id) => {
    return new EditPayPalController(services.get(methodChanges), services.get(analytics), tellAnywhere(), id)
  })
  const step = (place: FundsStepPlace, ask: PaymentQuestions) =>
    new FundsStepController(
      {
        analytics: services.get(analytics),
        talkPrices: services.get(talkPrices),
        funds: services.get(funds),
        balance: services.get(customerBalance),
        cashier: services.get(cashier, ask),
      },
      place,
    )
  const choices = () => ({
    analytics: services.get(analytics),
    user: services.get(storedUser),
    offers: services.get(offers),
    attachedOffers: services.get(attachedOffers),
    methods: services.get(paymentMethods),
    talkPrices: services.get(talkPrices),
  })
  services.factory(conversationFundsController, (args, ask) => step(new ConversationFunds(choices(), args), ask))
  services.factory(rechargeController, (args, ask) => step(new Recharge(choices(), args), ask))

  services.lazySingleton(attachedOffers, () => {
    return new AttachedOffers(services.get(offers), services.get(securedStore), services.get(clock))
  })
  services.lazySingleton(funds, () => {
    const shared = {
      user: services.get(storedUser),
      checks: services.get(accountChecks),
      balance: services.get(customerBalance),
      offers: services.get(attachedOffers),
      clock: services.get(clock),
    }
    return new Funds({
      ...shared,
      api: services.get(apiClient),
      platform: phone.name,
      last: new LastCharge({
        ...shared,
        store: services.get(securedStore),
        connectivity: services.get(connectivityWatcher),
        tellArrival: ({ amount }) => showAppSnackBar(`Your payment of ${dollars(amount)} has arrived.`),
      }),
      risk: services.get(deviceRisk),
      checksDevice: services.get(appConfig).checkoutConfig.isEnabled,
      wallet: services.get(walletPayments),
      tellDelay: () => showAppSnackBar('Still confirming your payment. Please wait.', { isLasting: true }),
    })
  })
}
