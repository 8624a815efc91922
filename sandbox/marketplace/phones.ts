import { Hono } from 'hono'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'

const digitsOf = (text: string) => text.replace(/\D/g, '')

/** A customer's phone numbers. */
export const phones = (world: World) =>
  new Hono()
    .get('/api/users/:id/phones', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      return json({
        userPhone: customer.phones.map((phone) => ({
          ...phone,
          phoneId: phone.id,
          userId: customer.id,
          phoneType: phone.phoneType ?? 0,
          isSmsNotificationEnabled: phone.getsTexts ?? false,
          isPromotionalSmsEnabled: false,
          isNumberValid: true,
          isUSNumber: phone.countryCode === '1',
          extension: null,
        })),
      })
    })
    .post('/api/users/:id/phones', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { userPhone } = await bodyOf(req, { userPhone: 'object' })
      const sent = fieldsOf(userPhone, {
        countryCode: 'string',
        number: 'string',
        phoneType: 'number?',
        isPrimary: 'boolean?',
        isSmsNotificationEnabled: 'boolean?',
      })
      if (!/^\d+$/.test(sent.countryCode))
        throw refusal(400, { message: 'A country code is made of digits, without a "+".' })
      const countryCode = sent.countryCode
      const number = digitsOf(sent.number)
      if (!/^\d{7,15}$/.test(countryCode + number))
        throw refusal(422, { userPhone, errors: { number: ['This phone number is not in service.'] }, isValid: false })

      const isPrimary = sent.isPrimary ?? false
      if (isPrimary) for (const phone of customer.phones) phone.isPrimary = false
      const known = customer.phones.find((phone) => phone.countryCode === countryCode && phone.number === number)
      const id = known?.id ?? Math.max(0, ...customer.phones.map(({ id }) => id)) + 1
      const phone = {
        ...{ id, countryCode, number, isPrimary },
        phoneType: sent.phoneType ?? 0,
        getsTexts: sent.isSmsNotificationEnabled ?? false,
      }
      if (known) Object.assign(known, phone)
      else customer.phones.push(phone)
      if (isPrimary) customer.phoneNumber = number
      return json({ userPhone: { ...userPhone, ...phone }, errors: null, isValid: true })
    })
