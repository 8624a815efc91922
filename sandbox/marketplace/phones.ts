import { Hono } from 'hono'
import type { World } from '../world.ts'

/** A customer's phone numbers. */
export const phones = (world: World) =>
  new Hono().get('/api/users/:id/phones', ({ req, json }) => {
    const customer = world.signedIn(req.raw, req.param('id'))
    return json({
      userPhone: customer.phones.map((phone) => ({
        ...phone,
        phoneId: phone.id,
        userId: customer.id,
        phoneType: 0,
        isSmsNotificationEnabled: false,
        isPromotionalSmsEnabled: false,
        isNumberValid: true,
        isUSNumber: phone.countryCode === '1',
        extension: null,
      })),
    })
  })
