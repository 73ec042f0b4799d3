/*
 * Shows the marked page of a sale correction beside the reply to it, and offers one button at a
 * time for the next step of the review. A ReplyReview, made once when the screen opens, holds the
 * progress; the screen reads its status and next, and hands taps back to it. The step table turns
 * the name of the next step into a test id, a look and a call. When the preview picture reports
 * that it was seen, the review moves on to its last confirmation.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import type { SaleCorrectionBinding } from '#data/desk/corrections/bindings.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { ReviewPicture } from '#kit/photos/ReviewPicture.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { useStill } from '#kit/touch/useStill.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import type { Reviewed } from '../doors.ts'
import styles from '../review.module.css'
import { ReplyReview } from './ReplyReview.ts'

type Props = ScreenProps<Reviewed<SaleCorrectionBinding>>

/**
 * Keyed by the values of ReplyReview.next, so a name added there needs an entry here. The same
 * names, under "correction.", are the text keys of the button's label. Filled are the two steps
 * that confirm; the others only load or check.
 */
const steps = {
  check: { testId: 'correction-preview', isFilled: false, run: (review: ReplyReview) => review.check() },
  confirm: { testId: 'correction-confirm', isFilled: true, run: (review: ReplyReview) => review.confirm() },
  load_image: { testId: 'correction-load-image', isFilled: false, run: (review: ReplyReview) => review.loadImage() },
  image_confirm: {
    testId: 'correction-image-confirm',
    isFilled: true,
    run: (review: ReplyReview) => review.confirmImage(),
  },
  reload: { testId: 'correction-reload', isFilled: false, run: (review: ReplyReview) => review.load() },
}

/** The desk's marked page beside the user's answer, which he confirms in small steps. No figure of the sale changes. */
export default observer(function CorrectionReplyReviewScreen({ close, ...opened }: Props) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const say = (name: string) => configText(`correction.${name}`)
  // The constructor starts loading at once, so the review is made in the state initializer: made
  // in the render body, it would load anew each time and lose its progress.
  const [review] = useState(() => new ReplyReview(app, opened))
  const { notice, replyText } = opened.binding
  const { loaded, preview, next, run, status } = review
  // Hides both pictures once the binding is out of date, though the review may still hold them.
  // Its status then reads 'changed' and next is undefined, so no button is left either.
  const isCurrent = review.stillCurrent()
  const { isPreviewSeen } = review
  const end = useRef<HTMLDivElement>(null)
  // The new page comes below the old one, and its button below it: nobody would see that anything has come.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once more for the button
  useEffect(() => {
    // Runs when the preview arrives and again once it has been seen, since only then is the
    // image_confirm button drawn and the page longer.
    if (preview) end.current?.scrollIntoView({ behavior: 'smooth', block: 'end' })
  }, [preview, isPreviewSeen])
  const step = next && steps[next]
  // "Confirm" comes to stand where "Check" was: a second tap would confirm figures that nobody has looked at.
  const isStill = useStill([next ?? ''])
  return (
    <ReviewPage title={say('review')} onBack={close}>
      <V2FormHint text={say('scope')} />
      <div>
        <p className={shared.soft}>{configText('correction.row', { row: notice.row })}</p>
        <p className={styles.answer} data-testid="correction-human-answer">
          {replyText}
        </p>
      </div>
      {isCurrent && loaded && (
        <ReviewPicture
          picture={loaded.page}
          label={say('load_image')}
          broken={say('unavailable')}
          testId="correction-source-image"
        />
      )}
      <ReviewStatus
        text={say(status)}
        busy={run.busy}
        tone={status === 'accepted' ? 'good' : undefined}
        testId="correction-status"
      />
      {isCurrent && preview && (
        <ReviewPicture
          picture={preview.page}
          label={say('load_image')}
          broken={say('unavailable')}
          testId="correction-preview-image"
          onSeen={review.seePreview}
        />
      )}
      {next && step && (
        <V2Button
          label={say(next)}
          outlined={!step.isFilled}
          testId={step.testId}
          onTap={run.busy || !isStill ? undefined : () => step.run(review)}
        />
      )}
      <div ref={end} />
    </ReviewPage>
  )
})
