import type { PhoneServices } from './phone-services.ts'

export const localPhoneServices = (address: string): PhoneServices => {
  /** Whatever is called, is posted. */
  const service = <Service extends object>(name: string) =>
    new Proxy({} as Service, {
      get: (_, call) => async (passed?: object) => {
        const reply = await fetch(`${address}${name}`, {
          method: 'POST',
          headers: { 'content-type': 'application/json' },
          body: JSON.stringify({ call, ...passed }),
          // The page may be on its way out.
          keepalive: true,
        })
        if (!reply.ok) throw new Error(`${name} answers with ${reply.status}.`)
        return reply.json()
      },
    })

  return {
    recorder: service('session-recording'),
    fraudDetection: service('fraud-detection'),
    attribution: service('attribution'),
    mobileAnalytics: service('mobile-analytics'),
    trackingConsent: { ask: async () => ({ isGiven: true }), advertisingId: async () => ({ id: '' }) },
  }
}
