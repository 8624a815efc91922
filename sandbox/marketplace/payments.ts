import { Hono } from 'hono'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import { balanceOf } from './balance.ts'
import type { Customer, PaymentMethod } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { isWaiting } from './prices.ts'

/** In dollars, once somebody has paid. */
const leastPayment = 10
const tilePrices = [10, 20, 35, 50]

const refused = (message: string, errorCode = 1) =>
  refusal(400, {
    message,
    errorCode,
    code: 'PaymentRefused',
    errorMessage: message,
    displayChangePaymentMethodPopUp: true,
  })

/** Adding funds: amounts to choose from, charges, the phone's wallet, paying later. */
export function payments(ledger: Ledger) {
  const { advisors, world } = ledger
  const usedWalletTransactions = new Set<string>()

  /** Books the payment, and says what the customer has now. */
  function charge(customer: Customer, amount: number, method: PaymentMethod, offerId?: number | null) {
    if (!(amount > 0) || (customer.payments.some((payment) => payment.method) && amount < leastPayment))
      throw refused(`The least that can be added is $${leastPayment}.`, 2)
    const session = customer.sessions.find(({ endedAt }) => endedAt === null) ?? null
    ledger.topUp(customer, { amount, method: { ...method }, session }, offerId)
    return balanceOf(customer)
  }

  return new Hono()
    .get('/api/users/:id/price-buckets', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const advisor = advisors.withListing(req.query('listingId') ?? '')
      const left = ledger.minutesLeft(customer, advisor)
      return json({
        isAddFundsRequired: left === 0,
        userPriceBuckets: tilePrices.map((totalPrice, place) => ({
          boxOrder: place + 1,
          totalPrice,
          minuteQuantity: ledger.minutesLeft(customer, advisor, totalPrice) - left,
          default: place === 1,
        })),
      })
    })

    .get('/api/users/:id/chat/post-pay-eligibility', ({ req, json }) => {
      const { id, mayPayLater } = world.signedIn(req.raw, req.param('id'))
      return json({
        chatPostPayEligibility: { id, isUserEligibleForChatPostPay: mayPayLater, useNewTavelPay: mayPayLater },
      })
    })

    .post('/api/users/:id/balance', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const order = await bodyOf(req, {
        amount: 'string',
        userAccountId: 'string',
        usePrimaryAccount: 'string',
        eventSource: 'number',
        cvvCode: 'string?',
        offerId: 'number?',
        additionalFundsInfo: 'object',
        checkoutComDeviceId: 'string?',
      })
      fieldsOf(order.additionalFundsInfo, { source: 'string', rechargeMethod: 'number', priceBucketMinutes: 'string?' })
      const method = customer.paymentMethods.find(({ id }) => String(id) === order.userAccountId)
      if (!method) throw refused('There is no such payment method.')
      if (method.expiredCard) throw refused('The card has expired.')
      if (method.card?.isRefused) throw refused('The card was declined.')
      if (method.card && customer.isAvsReqd) throw refused('The billing address has to be confirmed.', 3)
      if (method.card && customer.isCvnReqd && !/^\d{3,4}$/.test(order.cvvCode ?? ''))
        throw refused('The security code is missing.', 4)
      return json(charge(customer, Number(order.amount), method, order.offerId))
    })

    .post('/api/payments/apple-pay/pay', async ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const { paymentInfo, paymentData } = await bodyOf(req, { paymentInfo: 'object', paymentData: 'object' })
      const { amount, currency } = fieldsOf(paymentInfo, {
        amount: 'number',
        currency: 'string',
        clientIp: 'string',
        iovationDeviceId: 'string',
      })
      const { header } = fieldsOf(paymentData, {
        data: 'string',
        signature: 'string',
        header: 'object',
        version: 'string',
      })
      const { transactionId } = fieldsOf(header, {
        publicKeyHash: 'string',
        ephemeralPublicKey: 'string',
        transactionId: 'string',
      })
      if (currency !== 'USD' || !Number.isInteger(amount)) throw refused('Amounts are whole cents of US dollars.')
      if (usedWalletTransactions.has(transactionId)) throw refused('The wallet’s leave has been used.')
      usedWalletTransactions.add(transactionId)
      // The wallet's payments can't name one.
      const offer = customer.offers.find((each) => isWaiting(each, world.clock.now()))
      charge(customer, amount / 100, wallet, offer?.id)
      return json({})
    })
}

const wallet: PaymentMethod = {
  id: 0,
  chargeAccountType: 3,
  isPrimary: false,
  email: null,
  last4Digits: null,
  creditCardType: null,
  expiredCard: false,
}
