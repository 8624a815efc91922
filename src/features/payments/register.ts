import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { apiClient } from '#core/network/index.ts'
import { phone, phonePayments } from '#core/platform/index.ts'
import { clock } from '#core/timing/index.ts'
import { appConfig } from '#data/configuration.ts'
import { countries } from '#data/customer/countries.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { offers } from '#data/customer/offers.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { CardConfirmController, cardConfirmController } from './cards/card-confirm-controller.ts'
import { Cards, cards } from './cards/cards.ts'
import { Cashier, cashier, type PaymentQuestions } from './charging/cashier.ts'
import { DeviceRisk, deviceRisk } from './charging/device-risk.ts'
import { Funds, funds } from './charging/funds.ts'
import { WalletPayments, walletPayments } from './charging/wallet-payments.ts'
import { ConversationFunds, conversationFundsController } from './funds-step/conversation-funds.ts'
import { FundsStepController, type FundsStepPlace } from './funds-step/funds-step-controller.ts'
import { Recharge, rechargeController } from './funds-step/recharge.ts'
import { TalkTime, talkTime } from './funds-step/talk-time.ts'

export function registerPayments(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.lazySingleton(deviceRisk, () => {
    const { checkoutConfig } = services.get(appConfig)
    return new DeviceRisk(services.get(phonePayments), checkoutConfig, services.get(appLogger), services.get(clock))
  })
  services.lazySingleton(walletPayments, () => {
    return new WalletPayments({
      api: services.get(apiClient),
      wallet: services.get(phonePayments).wallet,
      settings: services.get(appConfig).walletPaymentsConfig.applePay,
      countries: services.get(countries),
      risk: services.get(deviceRisk),
      logger: services.get(appLogger),
    })
  })
  services.lazySingleton(cards, () => {
    return new Cards(services.get(apiClient), services.get(storedUser), services.get(deviceRisk), phone.name)
  })
  services.lazySingleton(talkTime, () => {
    return new TalkTime(services.get(apiClient), services.get(storedUser), services.get(appLogger))
  })
  services.factory(cashier, (ask) => new Cashier(services.get(funds), services.get(storedUser), ask))

  services.factory(cardConfirmController, (cardId) => new CardConfirmController(services.get(cards), cardId))
  const step = (place: FundsStepPlace, ask: PaymentQuestions) =>
    new FundsStepController(
      {
        analytics: services.get(analytics),
        balance: services.get(customerBalance),
        funds: services.get(funds),
        cashier: services.get(cashier, ask),
      },
      place,
    )
  const choices = () => ({
    analytics: services.get(analytics),
    user: services.get(storedUser),
    offers: services.get(offers),
    methods: services.get(paymentMethods),
    talkTime: services.get(talkTime),
  })
  services.factory(conversationFundsController, (args, ask) => step(new ConversationFunds(choices(), args), ask))
  services.factory(rechargeController, (args, ask) => step(new Recharge(choices(), args), ask))

  services.lazySingleton(funds, () => {
    return new Funds({
      api: services.get(apiClient),
      platform: phone.name,
      user: services.get(storedUser),
      accounts: services.get(userAccounts),
      balance: services.get(customerBalance),
      offers: services.get(offers),
      risk: services.get(deviceRisk),
      checksDevice: services.get(appConfig).checkoutConfig.isEnabled,
      wallet: services.get(walletPayments),
      clock: services.get(clock),
    })
  })
}
