import { AdvisorListings } from '#data/models/listing.ts'
import type { MeasureCode } from '../bench.ts'

const card = (id: number) => ({
  id,
  advisorId: 1000 + id,
  name: `Advisor ${id}`,
  title: 'Love and clarity through tarot',
  salespitch: 'I tell you what I see, and you decide what to do with it.',
  description: 'Tarot since 2009. Kind, honest and to the point, without any tools that stand between us.',
  isChatEnabled: true,
  pricePerMinute: 4.99,
  serviceRate: '$4.99',
  starRating: 4.5,
  reviewCount: 812,
  lifetimeTransactionCount: 9120,
  profilePictureUrl: `/pictures/${id}.jpg`,
  categoryId: 588,
  categoryName: 'Tarot Readers',
  extension: '4021',
  isFavorite: false,
  offer: { shortDescription: '3 min free', longDescription: null, rewardType: 5, pitchType: 1 },
  availability: { chat: { status: 'available', action: null }, call: { status: 'busy', action: 'arrange' } },
  tags: ['New', 'Top rated'],
})
const page = { data: Array.from({ length: 100 }, (_, i) => card(i)), limit: 100, pageNumber: 1, total_count: 100 }

/** The first time, which is when customers wait, and the median of many. */
function timesOf(work: () => unknown) {
  const times = Array.from({ length: 101 }, () => {
    const start = performance.now()
    work()
    return performance.now() - start
  })
  const first = times[0]!
  const median = times.sort((a, b) => a - b)[50]!
  return `${first.toFixed(1)} ms at first, then ${median.toFixed(1)} ms`
}

const measureListings: MeasureCode = async () => {
  const reply = JSON.stringify(page)
  const read = () => AdvisorListings.fromJson(JSON.parse(reply))
  const reading = timesOf(read)
  const [one, other] = [read(), read()]
  return {
    'Reading 100 listings (a frame has 16.7 ms)': reading,
    'Comparing them with the same ones, read again': timesOf(() => one.equals(other)),
  }
}

export default measureListings
