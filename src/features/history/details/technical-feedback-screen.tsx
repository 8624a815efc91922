import { useEffect } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { usePage } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Form } from '#ui/fields/form.tsx'
import { CommentField } from '#ui/fields/text-area.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { FeedbackLinks } from '../rating/feedback-links.tsx'
import { TipsButton } from '../rating/tips-button.tsx'
import style from './technical-feedback-screen.module.css'

/**
 * The customer says what went wrong in a conversation. The page closes once the marketplace knows it; the one below hears of
 * it in any case, and tells of a failure.
 */
export default function TechnicalFeedbackScreen() {
  const page = usePage('transactionHistoryDetailsFeedback')
  const { controller } = page.extra
  const { rating, sending, comment } = useScreenState(controller)
  useEffect(() => {
    if (rating !== null) page.pop()
  }, [rating, page])

  return (
    <FormPage title="Leave a Comment" actions={<TipsButton />} isLoading={sending !== null}>
      <Form onSubmit={() => controller.add({ type: 'rateSessionBad' })}>
        <h2 className={style.title}>Technical Problems</h2>
        <p className={style.prompt}>Tell us what went wrong</p>
        <CommentField
          label="Comments"
          hint="Please provide as much information as possible about the issue so that we can assist you."
          initialText={comment}
          onChange={(comment) => controller.add({ type: 'commentChanged', comment })}
        />
        <Button type="submit" disabled={!comment.trim()}>
          Submit Feedback
        </Button>
      </Form>
      <FeedbackLinks isDivided />
    </FormPage>
  )
}
