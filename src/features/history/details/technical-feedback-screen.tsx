import { useEffect, useState } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { Form } from '#ui/fields/form.tsx'
import { CommentField } from '#ui/fields/text-area.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { FeedbackLinks } from '../rating/feedback-links.tsx'
import { TipsButton } from '../rating/tips-button.tsx'
import { registerHistoryScreens } from '../register-screens.ts'
import style from './technical-feedback-screen.module.css'
import { technicalRatingController } from './technical-rating-controller.ts'

services.load(registerHistoryScreens)

/** The customer says what went wrong in a conversation. The page closes once the marketplace knows it. */
export default function TechnicalFeedbackScreen() {
  const navigation = useNavigation()
  const page = usePage('transactionHistoryDetailsFeedback')
  const controller = useController(technicalRatingController, undefined, page.extra.transaction)
  const { rating, isSending } = useScreenState(controller)
  const [comment, setComment] = useState('')
  useReactions(controller, ({ error }) => {
    error?.take((error) => void showFailure(page, error))
  })
  useEffect(() => {
    if (rating !== null) page.pop(rating)
  }, [rating, page])

  return (
    <FormPage
      title="Leave a Comment"
      onBack={() => void navigation.back()}
      actions={<TipsButton />}
      isLoading={isSending}
    >
      <Form onSubmit={() => controller.add({ type: 'rateSessionBad', comment })}>
        <h2 className={style.title}>Technical Problems</h2>
        <p className={style.prompt}>Tell us what went wrong</p>
        <CommentField
          label="Comments"
          hint="Please provide as much information as possible about the issue so that we can assist you."
          onChange={setComment}
        />
        <Button type="submit" disabled={!comment.trim()}>
          Submit Feedback
        </Button>
      </Form>
      <FeedbackLinks isDivided />
    </FormPage>
  )
}
