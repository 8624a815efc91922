import { analytics, conversions } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient, graphqlClient } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { clock } from '#core/timing/index.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { offers } from '#data/customer/offers.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { phones } from '#data/customer/phones.ts'
import { registerPhones } from '#data/customer/register-phones.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import type { Listing } from '#data/models/listing.ts'
import { listings, liveListingController, registerAdvisorsServices } from '#features/advisors/index.ts'
import { showErrorDialog, showFailure, tellAnywhere, wholeApp } from '#ui/dialogs/index.ts'
import {
  ArrangeConversationController,
  arrangeConversationController,
} from './arrange/arrange-conversation-controller.ts'
import { CallRepository, callRepository } from './call/call-repository.ts'
import { PopularQuestionController, popularQuestionController } from './call/popular-question-controller.ts'
import {
  ConfirmConversationController,
  confirmConversationController,
} from './confirm/confirm-conversation-controller.ts'
import { CustomerPhone, customerPhone } from './phone/customer-phone.ts'
import {
  ArrangedConversationsController,
  arrangedConversationsController,
} from './requests/arranged-conversations-controller.ts'
import {
  ConversationRequestRepository,
  conversationRequestRepository,
  RefusedRequestError,
} from './requests/conversation-request-repository.ts'
import { ExtendWaitTimeController, extendWaitTimeController } from './requests/extend-wait-time-controller.ts'
import { CallPhoneNumberController, callPhoneNumberController } from './set-up/call-phone-number-controller.ts'
import { PreConversationController, preConversationController } from './set-up/pre-conversation-controller.ts'
import {
  SetupPaymentDetailsController,
  setupPaymentDetailsController,
} from './set-up/setup-payment-details-controller.ts'
import { SmsNotificationController, smsNotificationController } from './sms/sms-notification-controller.ts'

export function registerConversations(services: ServiceLocator) {
  services.load(registerAdvisorsServices)
  services.load(registerPhones)
  services.lazySingleton(callRepository, () => {
    return new CallRepository(services.get(apiClient), services.get(storedUser), services.get(clock))
  })
  services.lazySingleton(conversationRequestRepository, () => {
    return new ConversationRequestRepository(services.get(graphqlClient), services.get(clock))
  })
  services.lazySingleton(customerPhone, () => new CustomerPhone(services.get(phones)))

  const shared = () => ({
    listings: services.get(listings),
    phones: services.get(phones),
    paymentMethods: services.get(paymentMethods),
    user: services.get(storedUser),
    analytics: services.get(analytics),
  })
  services.factory(preConversationController, (plan) => new PreConversationController(shared(), plan))
  services.factory(confirmConversationController, (args) => {
    const all = {
      ...shared(),
      customerPhone: services.get(customerPhone),
      calls: services.get(callRepository),
      offers: services.get(offers),
      balance: services.get(customerBalance),
      follow: (listing: Listing) => services.get(liveListingController, listing),
      conversions: services.get(conversions),
      platform: phone.name,
    }
    return new ConfirmConversationController(all, args)
  })

  services.factory(callPhoneNumberController, () => new CallPhoneNumberController(services.get(customerPhone)))
  services.factory(setupPaymentDetailsController, (isChat) => {
    return new SetupPaymentDetailsController(services.get(analytics), services.get(paymentMethods), isChat)
  })

  services.factory(popularQuestionController, (listing) => {
    return new PopularQuestionController(services.get(userAccounts), services.get(storedUser), listing)
  })

  services.factory(arrangeConversationController, (args) => {
    const all = {
      requests: services.get(conversationRequestRepository),
      balance: services.get(customerBalance),
      customerPhone: services.get(customerPhone),
      analytics: services.get(analytics),
      showFailure: (error: unknown, hasPlace: boolean) => {
        if (error instanceof RefusedRequestError) return void showErrorDialog(wholeApp, error.message)
        const what = hasPlace ? 'phone number couldn’t be saved' : 'conversation couldn’t be arranged'
        void showFailure(wholeApp, error, `Your ${what}. Please try again.`)
      },
    }
    return new ArrangeConversationController(all, args)
  })
  services.factory(smsNotificationController, (onFile) => {
    return new SmsNotificationController(services.get(customerPhone), onFile)
  })
  services.factory(arrangedConversationsController, () => {
    const requests = services.get(conversationRequestRepository)
    const fail = tellAnywhere('You couldn’t leave the waitlist. Please try again.')
    return new ArrangedConversationsController(requests, services.get(listings), services.get(clock), fail)
  })
  services.factory(extendWaitTimeController, () => {
    const fail = tellAnywhere('The expiration time couldn’t be changed. Please try again.')
    return new ExtendWaitTimeController(services.get(conversationRequestRepository), fail)
  })
}
