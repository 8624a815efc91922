import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, latest, OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { birthDateOf } from '#data/birth-date.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import { BestMatchAnswer, type BestMatchQuestion } from '#data/models/questionnaire.ts'
import { keepDetails } from './account-details.ts'
import type { BestMatchRepository } from './best-match-repository.ts'
import { type BestMatchEvent, type BestMatchState, initialState, isBirthday, resultsTitle } from './best-match-state.ts'
import { entryOf, formatBirthDate } from './birth-date-entry.ts'

interface Services {
  readonly repository: BestMatchRepository
  readonly user: StoredUser
  readonly accounts: Pick<UserAccounts, 'fetchCurrentUser' | 'updateUser'>
  readonly analytics: Analytics
}

/** By which reports know a question. The first page, which asks nothing, is number 1. */
const questionNumbers: Readonly<Record<number, number>> = { 1: 2, 2: 3, 3: 4, 4: 5, 8: 6 }
const numberOf = ({ id }: BestMatchQuestion) => questionNumbers[id] ?? 0

/** Leads through the questions that find the best match. */
export class BestMatchController extends ScreenController<BestMatchEvent, BestMatchState> {
  readonly #services: Services
  /** The answers that are on their way. Whoever goes back meanwhile wants to give others. */
  #sending: object | null = null

  constructor(services: Services) {
    super(initialState)
    this.#services = services
    const { repository, user, analytics } = services
    const reportViewed = (id: number) => {
      analytics.trackEvent('Best Match - Question Viewed', { question_id: String(id) })
    }
    const isAsked = (question: BestMatchQuestion) =>
      !this.state.isLoading && this.state.questions[this.state.currentQuestionIndex]?.id === question.id

    const answer = (answers: readonly BestMatchAnswer[], emit: Emit<BestMatchState>) => {
      const { questions, currentQuestionIndex } = this.state
      emit.with({
        questions: questions.map((each, i) => (i === currentQuestionIndex ? each.with({ answers }) : each)),
      })
      return next(emit)
    }
    const next = async (emit: Emit<BestMatchState>) => {
      const { questions, currentQuestionIndex } = this.state
      const question = questions[currentQuestionIndex + 1]
      if (!question) return this.#submit(emit)
      emit.with({ currentQuestionIndex: currentQuestionIndex + 1 })
      reportViewed(numberOf(question))
    }

    this.handle({
      opened: () => reportViewed(1),
      started: (_, emit) => {
        emit.with({ showInitialPage: false })
        this.add({ type: 'load' })
      },
      load: latest(async (_, emit) => {
        emit.with({ isLoading: true, hasError: false, questions: [], currentQuestionIndex: 0 })
        try {
          const [{ setId, data: questions }, customer] = await Promise.all([
            repository.fetchBestMatchQuestions(),
            user.getStoredUser(),
          ])
          const known = { name: customer?.firstName ?? '', birthDate: entryOf(birthDateOf(customer)) }
          emit.with({ isLoading: false, setId, questions, ...known })
          const isSeen = this.state.questions === questions && !this.state.showInitialPage
          if (questions[0] && isSeen) reportViewed(numberOf(questions[0]))
        } catch (error) {
          emit.with({ isLoading: false, hasError: true })
          reportFault(error)
        }
      }),

      optionChosen: async ({ question, option }, emit) => {
        if (!isAsked(question)) return
        if (option.showResultsOption) return this.#submit(emit)
        const { optionId, title } = option
        if (question.templateName.toLowerCase() === 'topics')
          emit.with({ selectedTopicId: optionId, selectedTopicTitle: title })
        const properties = { question_id: numberOf(question), answer_id: optionId, answer_value: title }
        analytics.trackEvent('Best Match - Answer Chosen', properties)
        await answer([new BestMatchAnswer({ bestMatchQuestion: question, answer: String(optionId) })], emit)
      },
      detailsEntered: async ({ question, name, birthDate }, emit) => {
        if (!isAsked(question)) return
        const typed = (question.questions ?? []).map(
          (field) =>
            new BestMatchAnswer({
              bestMatchQuestion: field,
              answer: isBirthday(field) ? formatBirthDate(birthDate) : name,
            }),
        )
        // A field that was left empty says nothing.
        emit.with({
          name: name || this.state.name,
          birthDate: formatBirthDate(birthDate) ? birthDate : this.state.birthDate,
        })
        await answer(typed, emit)
      },
      questionSkipped: async ({ question }, emit) => {
        // Nor does it count what was typed before.
        if (isAsked(question) && question.optional) await answer([], emit)
      },
      submit: (_, emit) => this.#submit(emit),

      back: (_, emit) => {
        const { questions, currentQuestionIndex, hasError } = this.state
        const isSending = !!this.#sending
        this.#sending = null
        // The answers are all still there: what is asked is only whether to give them.
        if (questions.length > 0 && (isSending || hasError)) return emit.with({ isLoading: false, hasError: false })
        const question = questions[currentQuestionIndex - 1]
        if (!question) {
          // Whoever begins anew hasn't failed yet.
          emit.with({ showInitialPage: true, hasError: false })
          return reportViewed(1)
        }
        emit.with({
          currentQuestionIndex: currentQuestionIndex - 1,
          questions: questions.map((each) => (each === question ? each.with({ answers: [] }) : each)),
        })
        reportViewed(question.id)
      },
      learnMoreClicked: () => analytics.trackEvent('Best Match - Learn More Clicked'),
      skipClicked: () => analytics.trackEvent('Best Match - Skip Clicked', { screen: 'BM_start' }),
    })
  }

  async #submit(emit: Emit<BestMatchState>) {
    if (this.#sending) return
    const sending = {}
    this.#sending = sending
    emit.with({ isLoading: true, hasError: false })
    const { questions, setId } = this.state
    const { repository, user, accounts } = this.#services
    try {
      const token = await repository.submitBestMatchResponses(questions, setId)
      if (this.#sending !== sending) return
      emit.with({ isLoading: false, onSuccess: new OneShot({ token, title: resultsTitle(questions) }) })
      const hasDetails = questions.some((question) => question.questions?.length && question.answers?.length)
      if (hasDetails) void keepDetails(this.state, user, accounts)
    } catch (error) {
      if (this.#sending === sending) emit.with({ isLoading: false, hasError: true })
      reportFault(error)
    } finally {
      if (this.#sending === sending) this.#sending = null
    }
  }
}

export const bestMatchController = new Token<BestMatchController>('BestMatchController')
