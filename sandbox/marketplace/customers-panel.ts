import type { World } from '../world.ts'
import type { Customer } from './customers.ts'
import { lockTime } from './sign-in.ts'

const hintOf = ({ provider, password, phones, pin, hasAcceptedAgreement }: Customer) =>
  [
    provider && `${provider} account`,
    password && `password “${password}”`,
    pin && `+${phones[0]?.countryCode} ${phones[0]?.number} with PIN ${pin}`,
    !hasAcceptedAgreement && 'agreement open',
  ]
    .filter(Boolean)
    .join(', ')

/** On `/sandbox`: whom a person can sign in as, and who is locked out. */
export function showCustomers(world: World) {
  const choices = ['open', 'locked']
  world.panels.push({
    title: 'Customers',
    rows: () =>
      world.customers.all.map((customer) => ({
        name: customer.email ?? customer.name ?? `Customer ${customer.id}`,
        hint: hintOf(customer),
        settings: [
          {
            name: 'account',
            value: customer.lockedUntil > world.clock.now() ? 'locked' : 'open',
            choices,
            choose: (choice) => {
              customer.lockedUntil = choice === 'locked' ? world.clock.now() + lockTime : 0
            },
          },
        ],
      })),
  })
}
