import { expect, test } from 'vitest'
import { Discounts, MarketingCampaign } from '#data/models/remote-content.ts'
import { makeSlides } from './slides.ts'

const topics = { mainTopics: [{ id: 588, name: 'tarotReaders' }], moreTopics: [] } as never
const storage = { pictureBucket: 'gs://ours/', pictureStorageURL: 'https://storage.example/o/' }
const texts = { campaignName: 'a', title: '', description: '', startDate: '', endDate: '' }
const discounts = (campaignGuid: string) =>
  new Discounts({
    campaignGuid,
    ...{ name: '', description: '', shortTitle: '', longTitle: '' },
    ...{ discount: 20, discountType: 'percentage' },
  })

const slide = (campaign: { imageUrl?: string; destination?: string; discounts?: Discounts }) => {
  const known = [discounts('known'), discounts('other')]
  return makeSlides([new MarketingCampaign({ ...texts, imageUrl: '', ...campaign })], known, topics, storage)[0]
}

test.each([
  ['categories:588', { topic: { id: 588 } }],
  ['categories:tarotReaders', { topic: { id: 588 } }],
  ['categories:unheard-of', { topic: { id: 195, title: 'Psychic Readings' } }],
  ['https://vixo.example/a', { destination: 'https://vixo.example/a' }],
])('a campaign leads to "%s"', (destination, place) => {
  expect(slide({ destination })).toMatchObject(place)
})

test('a campaign that leads nowhere, or has no advisors, is not shown', () => {
  expect(slide({})).toBeUndefined()
  expect(slide({ discounts: discounts('without advisors') })).toBeUndefined()
  expect(slide({ discounts: discounts('other') })?.discounts?.campaignGuid).toBe('other')
})

test.each([
  ['gs://ours/2026/first light?.png', 'https://storage.example/o/2026%2Ffirst%20light%3F.png?alt=media'],
  ['gs://theirs/a.png', null],
  ['https://pictures.example/a.png', 'https://pictures.example/a.png'],
  ['javascript:alert(1)', null],
])('the picture %s', (imageUrl, address) => {
  expect(slide({ imageUrl, destination: 'topics' })?.imageUrl).toBe(address)
})
