import { expect, test } from 'vitest'
import campaigns from '../../../config/remote/campaign_production.json' with { type: 'json' }
import links from '../../../config/remote/deeplinks_production.json' with { type: 'json' }
import { DeepLinks, MarketingCampaigns } from './remote-content.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  'the links into the app': [DeepLinks, links],
  'the campaigns': [MarketingCampaigns, campaigns],
})

test('links are found by what follows their origin, the later of two alike', () => {
  const link = { name: '', description: '', route: '/home', auth: false }
  const { deepLinksMap, deepLinksRegexpMap } = DeepLinks.fromJson({
    deepLinks: [
      { ...link, link: 'https://vixo.example/Love?x=1' },
      { ...link, link: 'http://www.vixo.example:8080/love?X=1', route: '/topics' },
      { ...link, link: 'https://vixo.example/chat/*' },
      { ...link, link: 'vixo://chat/*' },
    ],
    deepLinksMap: { '/sent/along': link },
  })
  expect([...deepLinksMap.keys()]).toEqual(['/love?x=1', '/chat/*'])
  expect(deepLinksMap.get('/love?x=1')?.route).toBe('/topics')
  expect([...deepLinksRegexpMap.keys()]).toEqual(['/chat/*'])
})
