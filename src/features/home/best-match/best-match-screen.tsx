import { useEffect } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import { FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { showAppSnackBar, useNetworkNotices } from '#ui/notices/index.ts'
import { bestMatchController } from './best-match-controller.ts'
import style from './best-match-screen.module.css'
import { Introduction } from './introduction.tsx'
import { Question } from './question.tsx'
import { registerBestMatch } from './register.ts'

services.load(registerBestMatch)

/** A few questions, for customers who don't know whom to ask. */
export default function BestMatchScreen() {
  const navigation = useNavigation()
  const controller = useController(bestMatchController)
  const showInitialPage = useScreenState(controller, ({ showInitialPage }) => showInitialPage)
  useNetworkNotices({ lift: 36 })
  useReactions(controller, ({ onSuccess }) => {
    onSuccess?.take(({ token, title }) => {
      const extra = { advisorListScreenTopicTitleKey: title, tokenIdKey: token }
      navigation.navigateToRoute('advisorsListBottomNav', { extra })
    })
  })
  useBackHandler(() => {
    controller.add({ type: 'back' })
    return false
  }, !showInitialPage)

  return (
    <div className={style.screen}>
      <div className={style.light} />
      <TopBarPage title="Match with Advisor" isCentered background="transparent">
        {showInitialPage ? <Introduction /> : <Questions />}
      </TopBarPage>
    </div>
  )
}

function Questions() {
  const controller = useController(bestMatchController)
  const { isLoading, hasError, questions, currentQuestionIndex } = useScreenState(controller)
  const question = questions[currentQuestionIndex]
  const hasQuestions = questions.length > 0
  const retry = () => controller.add({ type: hasQuestions ? 'submit' : 'load' })
  useReturn(() => hasError && retry())
  useEffect(() => {
    if (hasError && !hasQuestions) showAppSnackBar('Error loading Best Match questions')
  }, [hasError, hasQuestions])

  if (isLoading) return <LoadingResultsView />
  if (hasError) {
    return (
      <FailedResultsView
        title={hasQuestions ? 'Your answers couldn’t be sent' : 'Error loading Best Match questions'}
        message={hasQuestions ? 'They are all still here.' : undefined}
        onRetry={retry}
      />
    )
  }
  if (!question) return null
  return (
    <div className={style.questions}>
      <div
        className={style.progress}
        role="progressbar"
        aria-label="Question"
        aria-valuemin={1}
        aria-valuemax={questions.length}
        aria-valuenow={currentQuestionIndex + 1}
      >
        {questions.map(({ id }, i) => (
          <span key={id} data-reached={i <= currentQuestionIndex} />
        ))}
      </div>
      <Question key={question.id} question={question} />
    </div>
  )
}
