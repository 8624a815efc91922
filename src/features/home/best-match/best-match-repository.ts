import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import { record, text } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { AdvisorListings } from '#data/models/listing.ts'
import { FilteredBy } from '#data/models/listing-filters.ts'
import {
  type BestMatchQuestion,
  BestMatchResponse,
  BestMatchResponseItem,
  BestMatchResponsesRequest,
} from '#data/models/questionnaire.ts'

class Submitted extends record('Submitted', { token: text }) {}

interface ResultsWish {
  readonly token: string
  /** Pages count from 0 here. */
  readonly pageNumber: number
  readonly limit: number
  readonly filteredBy: FilteredBy
  readonly sortType?: number
  readonly optedIntoOffers: boolean
}

/** The questions that find the advisors who fit a customer best. */
export class BestMatchRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

  /** No option is favored by its place. */
  async fetchBestMatchQuestions(): Promise<BestMatchResponse> {
    const response = await this.api.get(path`v2/best-match/questions`, BestMatchResponse, { query: { set: 1 } })
    return response.with({ data: response.data.map(withShuffledOptions) })
  }

  /** Answers with the token that stands for the matches. */
  async submitBestMatchResponses(questions: readonly BestMatchQuestion[], setId: number): Promise<string> {
    const user = await this.user.getStoredUser()
    const data = collectBestMatchAnswers(questions)
    const body = new BestMatchResponsesRequest({ setId, uid: user && String(user.id), data })
    return (await this.api.post(path`v2/best-match/responses`, body, Submitted, { isRepeatable: true })).token
  }

  fetchBestMatchListings({ filteredBy, ...wish }: ResultsWish): Promise<AdvisorListings> {
    const query = { ...wish, listingtype: FilteredBy.of(filteredBy).code }
    return this.api.get(path`v2/best-match/listings`, AdvisorListings, { query })
  }
}

function withShuffledOptions(question: BestMatchQuestion) {
  const options = question.options
    ?.map((option) => ({ option, place: Math.random() }))
    .sort((a, b) => a.place - b.place)
    .map(({ option }, position) => option.with({ position }))
  return question.with({ options: options ?? null })
}

/** What was chosen goes out by its id, what was typed by its field. */
const collectBestMatchAnswers = (questions: readonly BestMatchQuestion[]): readonly BestMatchResponseItem[] =>
  questions.flatMap(({ id, questions: fields, answers }) =>
    (answers ?? []).map(({ bestMatchQuestion, answer }) =>
      fields?.length
        ? new BestMatchResponseItem({ questionId: bestMatchQuestion.id, optionId: 0, value: answer || null })
        : new BestMatchResponseItem({ questionId: id, optionId: Number.parseInt(answer ?? '', 10) || 0 }),
    ),
  )

export const bestMatchRepository = new Token<BestMatchRepository>('BestMatchRepository')
