import { yesOrNo } from '../control/panel.ts'
import type { World } from '../world.ts'
import { type Customer, nameOf } from './customers.ts'
import { chooseOffer, offerChoiceOf, offerChoices } from './redeemable-offers.ts'
import { lockTime } from './sign-in.ts'
import { setTierPoints, tierOf, tiers } from './tiers.ts'

const hintOf = ({ provider, password, phones, pin, hasAcceptedAgreement }: Customer) =>
  [
    provider && `${provider} account`,
    password && `password “${password}”`,
    pin && `+${phones[0]?.countryCode} ${phones[0]?.number} with PIN ${pin}`,
    !hasAcceptedAgreement && 'agreement open',
  ]
    .filter(Boolean)
    .join(', ')

const checks: Record<string, Pick<Customer, 'isAvsReqd' | 'isCvnReqd'>> = {
  nothing: { isAvsReqd: false, isCvnReqd: false },
  address: { isAvsReqd: true, isCvnReqd: false },
  code: { isAvsReqd: false, isCvnReqd: true },
  both: { isAvsReqd: true, isCvnReqd: true },
}

const dollars = (amount: number) => `$${amount.toFixed(2)}`

/**
 * On `/sandbox`: whom a person can sign in as, and what can be changed about them. A part adds switches of its own by
 * `world.customerSettings.push((customer) => …)`.
 */
export function showCustomers(world: World) {
  const now = () => world.clock.now()

  world.customerSettings.push(
    (customer) => ({
      name: 'account',
      value: customer.lockedUntil > now() ? 'locked' : 'open',
      choices: ['open', 'locked'],
      choose: (choice) => {
        customer.lockedUntil = choice === 'locked' ? now() + lockTime : 0
      },
    }),
    (customer) => ({
      name: 'balance',
      value: dollars(customer.balance),
      choices: [...new Set([customer.balance, 0, 1.99, 10, 24.5, 100])].map(dollars),
      choose: (choice) => {
        customer.balance = Number(choice.slice(1))
      },
    }),
    (customer) => ({
      name: 'next payment asks for',
      value: Object.keys(checks).find((name) => {
        const { isAvsReqd, isCvnReqd } = checks[name]!
        return isAvsReqd === customer.isAvsReqd && isCvnReqd === customer.isCvnReqd
      })!,
      choices: Object.keys(checks),
      choose: (choice) => Object.assign(customer, checks[choice]),
    }),
    (customer) =>
      yesOrNo('may pay later', customer.mayPayLater, (isOn) => {
        customer.mayPayLater = isOn
      }),
    (customer) => ({
      name: 'offer to redeem',
      value: offerChoiceOf(customer, now()),
      choices: offerChoices,
      choose: (choice) => chooseOffer(customer, choice, now()),
    }),
    (customer) =>
      yesOrNo('in rewards', customer.isInRewards, (isOn) => {
        customer.isInRewards = isOn
      }),
    (customer) => ({
      name: 'tier',
      value: tierOf(customer).name,
      choices: tiers.map(({ name }) => name),
      choose: (choice) => setTierPoints(customer, tiers.find(({ name }) => name === choice)!.minimumPoints, now()),
    }),
  )

  world.panels.push({
    title: 'Customers',
    rows: () =>
      world.customers.all.map((customer) => ({
        name: nameOf(customer),
        hint: hintOf(customer),
        settings: world.customerSettings.map((settingOf) => settingOf(customer)),
      })),
  })
}
