import arrowBack from '@material-symbols/svg-400/rounded/arrow_back.svg?raw'
import close from '@material-symbols/svg-400/rounded/close.svg?raw'
import { useEffect } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { requestStoreReview } from '#core/platform/request-store-review.ts'
import { serviceSettings } from '#data/configuration.ts'
import type { FeedbackReviewArgs } from '#data/feedback-review-args.ts'
import { Button } from '#ui/controls/button.tsx'
import { ChoiceChips } from '#ui/controls/chips.tsx'
import { StarRow } from '#ui/controls/stars.tsx'
import { Form } from '#ui/fields/form.tsx'
import { CommentField } from '#ui/fields/text-area.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { AnimatedReveal } from '#ui/motion/animated-reveal.tsx'
import { registerHistoryScreens } from '../register-screens.ts'
import {
  asksForIssue,
  canComment,
  canSubmit,
  type FeedbackAndReviewController,
  feedbackAndReviewController,
  type Rating,
} from './feedback-and-review-controller.ts'
import { FeedbackLinks } from './feedback-links.tsx'
import style from './leave-feedback-screen.module.css'
import { ThankYouView } from './thank-you-view.tsx'
import { TipsButton } from './tips-button.tsx'

services.load(registerHistoryScreens)

const issues: { value: NonNullable<Rating['issue']>; label: string }[] = [
  { value: 'technical', label: 'Technical issue' },
  { value: 'advisor', label: 'Advisor issue' },
]

/** The customer rates a conversation that is over. */
export default function LeaveFeedbackScreen() {
  const navigation = useNavigation()
  const page = usePage('feedbackAndReview')
  const args = page.extra
  useEffect(() => {
    // Opened by its address alone, which names no conversation.
    if (!args) navigation.replace(page, 'feedbackCenter')
  }, [args, navigation, page])
  return args && <Feedback args={args} />
}

function Feedback({ args }: { args: FeedbackReviewArgs }) {
  const navigation = useNavigation()
  const controller = useController(feedbackAndReviewController, args)
  const isCompleted = useScreenState(controller, ({ completed }) => completed !== null)

  useReactions(controller, ({ navigateToTransactionsHistory }) => {
    navigateToTransactionsHistory?.take((isTimeForReview) => {
      if (isTimeForReview) void requestStoreReview(services.get(serviceSettings).phoneServicesURL).catch(() => {})
      // In place of all pages: the way back must not lead to the thanks.
      navigation.navigateToRoute('transaction')
    })
  })

  if (isCompleted) return <ThankYouView onDone={() => controller.add({ type: 'done' })} />
  return <RatingForm controller={controller} advisorName={args.advisorName} />
}

interface FormProps {
  controller: FeedbackAndReviewController
  advisorName: string
}

function RatingForm({ controller, advisorName }: FormProps) {
  const state = useScreenState(controller)
  const { rating } = state
  return (
    <FormPage
      title="Leave Feedback"
      backIcon={rating?.stars ? close : arrowBack}
      actions={<TipsButton />}
      isLoading={state.isLoading}
    >
      {rating && (
        <>
          <Form className={style.form} onSubmit={() => controller.add({ type: 'submitFeedback' })}>
            <h2 className={style.question}>{`How was your conversation with\n${advisorName || 'your advisor'}?`}</h2>
            <StarRow rating={rating.stars} onRate={(index) => controller.add({ type: 'selectStar', index })} />
            <AnimatedReveal isVisible={asksForIssue(rating)}>
              <div className={style.issues}>
                <ChoiceChips
                  label="What went wrong"
                  options={issues}
                  value={rating.issue ?? undefined}
                  onChoose={(issue) => controller.add({ type: 'ratingChanged', changes: { issue } })}
                />
              </div>
            </AnimatedReveal>
            <AnimatedReveal isVisible={canComment(rating)}>
              <div className={style.comment}>
                <CommentField
                  label="Feedback"
                  initialText={rating.comment}
                  onChange={(comment) => controller.add({ type: 'ratingChanged', changes: { comment } })}
                />
              </div>
            </AnimatedReveal>
            <Button type="submit" disabled={!canSubmit(state)}>
              Submit Feedback
            </Button>
          </Form>
          <FeedbackLinks />
        </>
      )}
    </FormPage>
  )
}
