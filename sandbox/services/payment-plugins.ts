import { Hono } from 'hono'
import { Choice } from '../control/panel.ts'
import { bodyOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'

/**
 * What phones bring for payments, for browsers: the wallet with its sheet, the camera that reads cards, and the names that
 * services have for the device. How customers use them is set on `/sandbox`. Reports hold no card.
 */
export function paymentPlugins(world: World) {
  const wallet = new Choice('sheet', ['pays', 'is closed', 'fails', 'isn’t there'])
  const scanner = new Choice('camera', ['reads a card', 'is closed'])
  world.panels.push({
    title: 'Phone',
    rows: () => [
      { name: 'Wallet', hint: 'for customers who have it switched on', settings: [wallet] },
      { name: 'Card scanner', settings: [scanner] },
    ],
  })
  let lastTransaction = 0

  const answers: Record<string, Record<string, () => object>> = {
    wallet: {
      userCanPay: () => ({ canPay: wallet.value !== 'isn’t there' }),
      pay() {
        if (wallet.value === 'is closed') return {}
        if (wallet.value !== 'pays') throw refusal(422, { message: 'The wallet has failed.' })
        const transactionId = `wallet-${++lastTransaction}`
        const header = { publicKeyHash: 'local', ephemeralPublicKey: 'local', transactionId }
        return { token: JSON.stringify({ data: 'sealed', signature: 'signed', header, version: 'EC_v1' }) }
      },
      finish: () => ({}),
    },
    'card-scanner': {
      scan_card: () =>
        scanner.value === 'is closed'
          ? {}
          : { card: { cardNumber: '4111111111111111', cardHolderName: 'CLARA WINTER', expiryDate: '08/31' } },
    },
    'device-fingerprint': { getBlackbox: () => ({ blackbox: 'local-blackbox' }) },
    'payment-risk': { initializeRisk: () => ({}), publishRiskData: () => ({ deviceSessionId: 'dsid_local' }) },
  }

  const services = new Hono()
  for (const [service, calls] of Object.entries(answers))
    services.post(`/sandbox/phone/${service}`, async ({ req, json }) => {
      const { call, ...passed } = await bodyOf(req, { call: 'string' })
      const answer = calls[call]
      if (!answer) throw refusal(404, { message: 'There is no such call.' })
      world.reports.add(service.replace('-', ' '), call, passed)
      return json(answer())
    })
  return services
}
