import type { World } from '../world.ts'
import type { Customer } from './customers.ts'
import { lockTime } from './sign-in.ts'

const secretOf = ({ provider, password, pin }: Customer) => {
  if (provider) return `${provider} account`
  return [password && `password “${password}”`, pin && `PIN ${pin}`].filter(Boolean).join(', ')
}

/** On `/sandbox`: whom a person can sign in as, and who is locked out. */
export function showCustomers(world: World) {
  const choices = ['open', 'locked']
  world.panels.push({
    title: 'Customers',
    rows: () =>
      world.customers.all.map((customer) => ({
        name: customer.email ?? customer.phones.map(({ countryCode, number }) => `+${countryCode} ${number}`).join(),
        hint: secretOf(customer),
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
