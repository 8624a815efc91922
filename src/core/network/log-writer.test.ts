import { expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { ClientLogSender } from './log-writer.ts'
import { TestMarketplace } from './test-marketplace.ts'

const sent = async (market: TestMarketplace) => {
  await settled()
  return market.control.reports.map(({ content }) => content)
}

test('a line goes out with what the device is like', async () => {
  const market = new TestMarketplace()
  const customer = async () => ({ id: 7, isAdvisor: false })
  market.phone.signal.read = async () => ({
    connectionType: 'wifi',
    wifi: '-55',
    minWiFiSignal: '-100',
    maxWiFiSignal: '-50',
    cellular: '-90',
    minCellularSignal: '-140',
    maxCellularSignalKey: '-44',
  })
  new ClientLogSender({ ...market, customer }).logError('Oh no')
  expect(await sent(market)).toEqual([
    {
      'App Build Number': '512',
      'App Type': 'consumer',
      'App Version': '4.2.0',
      'Battery Level': '80',
      'Battery State': 'discharging',
      Carrier: 'Unknown',
      'Client Time': expect.stringMatching(/^19(69|70)-\d\d-\d\dT\d\d:\d\d:00\.000$/),
      Errors: [],
      'Escalation Type': 'NonCritical',
      'Is Save Mode': false,
      Manufacturer: 'Acme',
      Message: 'Oh no',
      Model: 'One (Device)',
      'Network Strength': 'cellular (null) - -90(-140...-44)',
      'Network Type': 'Used network type: ConnectionType.wifi',
      OS: 'android',
      'OS Version': '14',
      'Platform Component': 'ClientSide',
      Source: 'Android-App',
      Type: 'Error',
      'User ID': '7',
      'User Type': 'Consumer',
      'Wifi Strength': 'wifi - -55(-100...-50)',
    },
  ])
})

test('a phone that answers nothing stops no line', async () => {
  const market = new TestMarketplace()
  const fail = () => Promise.reject(new Error('broken'))
  const phone = Object.assign(market.phone, {
    name: 'ios',
    device: fail,
    signal: { read: fail },
    battery: { level: fail, state: fail, isInSaveMode: fail },
  })
  new ClientLogSender({ ...market, phone, customer: fail }).logInformation('Still here')
  expect(await sent(market)).toMatchObject([
    {
      'Battery Level': '0',
      'Battery State': 'unknown',
      Carrier: 'Unknown',
      Errors: ['Error: broken', 'Error: broken', 'Error: broken'],
      'Is Save Mode': false,
      Manufacturer: 'unknown',
      Model: 'unknown',
      'Network Strength': 'Not Applicable',
      'Network Type': 'Used network type: unknown',
      OS: 'ios',
      'OS Version': 'unknown',
      Source: 'IOS-App',
      'User ID': 'Not Applicable',
      'User Type': 'Anonymous',
      'Wifi Strength': 'Not Applicable',
    },
  ])
})
