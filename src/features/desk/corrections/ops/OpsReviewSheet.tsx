/*
 * Shows one group's questions from the desk, each with its answer, and lets the user reply to one
 * or mark it as resolved. OpsReviewState loads the list and does the resolving; the sheet turns
 * its results into words. Replying closes the sheet with the id of the question's message, and
 * whoever opened it starts the reply. Resolving keeps the sheet open: it asks for a reason, saves,
 * and tells the end in a snack.
 */
import { observer } from 'mobx-react-lite'
import type { OpsQuestion, OpsQuestionStatus } from '#data/desk/questions/opsQuestion.ts'
import { resolveReason } from '#data/desk/questions/opsQuestionCalls.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tag, type Tone } from '#kit/controls/Tag.tsx'
import { ReplyIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { askReason } from '#kit/stack/askReason.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import shared from '#kit/theme/shared.module.css'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './OpsReviewSheet.module.css'
import { OpsReviewState } from './OpsReviewState.ts'
import { opsTexts } from './texts/index.ts'

type Texts = TextsOf<typeof opsTexts>

/** The desk's questions about the work. Answers the id of the message that is to be answered. */
export default observer(function OpsReviewSheet({ groupId, close }: ScreenProps<{ groupId: string }, string>) {
  const t = useTexts(opsTexts)
  const state = useLoad((app) => new OpsReviewState(app, groupId), [groupId])
  return (
    <>
      <SheetHead title={t.title} />
      <p className={styles.note} data-testid="ops-review-note">
        {t.note} {t.replyHow}
      </p>
      <div className={styles.bar} data-running={(state.isLoading && state.value !== undefined) || undefined} />
      <LoadView
        of={state}
        skeleton={<Waiting testId="ops-review-loading" />}
        empty={<StateView text={t.empty} testId="ops-review-empty" />}
        failed={whyNot(state.status, t, t.questionsDidNotLoad)}
        retry={t.retry}
        failedTestId="ops-review-error"
        retryTestId="ops-review-retry"
      >
        {(questions) => (
          <ul className={shared.stack10}>
            {questions.map((question) => (
              <li key={question.id}>
                <Question question={question} state={state} onReply={() => close(question.promptMessageId)} />
              </li>
            ))}
          </ul>
        )}
      </LoadView>
    </>
  )
})

/**
 * Keyed by every status, so a new one in OpsQuestionStatus won't compile until it has a tone here.
 */
const tones: Readonly<Record<OpsQuestionStatus, Tone>> = { open: 'warn', answered: 'good', resolved: 'info' }

interface Props {
  question: OpsQuestion
  state: OpsReviewState
  onReply: () => void
}

/**
 * An observer of its own, because it reads resolvingId itself: the start and end of a save draw
 * the questions again, not just the one that was tapped.
 */
const Question = observer(function Question({ question, state, onReply }: Props) {
  const t = useTexts(opsTexts)
  const { id, status, body, answerBody } = question
  const statuses = { open: t.statusOpen, answered: t.statusAnswered, resolved: t.statusResolved }
  // One save at a time for the whole sheet: while one question is being resolved, the buttons of
  // all of them take no tap, and only its own shows as busy.
  const isFree = state.resolvingId === undefined
  const resolve = async () => {
    // What may have arrived is looked up, and goes again as it was.
    const reason = state.isUnknown(question) ? '' : await askWhy(t, state.reasonFor(question))
    // Compares with undefined, which means that the user cancelled. The empty reason of a look-up
    // has to get through; a plain truth test would stop it here.
    if (reason === undefined) return
    const end = await state.resolve(question, reason)
    // Three kinds of end: "done", a status, or undefined when nobody waits any more, which stays
    // silent. A status of 0 is a failure as well, so it mustn't be tested for truth: it becomes
    // the text about the missing connection.
    if (end === 'done') snack(t.done, { tone: 'success' })
    else if (end !== undefined) snack(whyNot(end, t, t.notResolved), { tone: 'error', ms: 5000 })
  }
  return (
    <Card pad={12} testId={`ops-question-${id}`}>
      <Tag label={statuses[status]} tone={tones[status]} />
      <p className={styles.body}>{body}</p>
      {answerBody ? (
        <div className={styles.answer}>
          <small>{t.reply}</small>
          <p>{answerBody}</p>
        </div>
      ) : (
        <p className={styles.noReply}>{t.noReply}</p>
      )}
      {status !== 'resolved' && (
        <div className={styles.actions}>
          <Button
            kind="text"
            label={t.reply}
            icon={<ReplyIcon />}
            testId={`ops-reply-${id}`}
            onTap={isFree ? onReply : undefined}
          />
          <Button
            kind="outlined"
            label={t.markResolved}
            busy={state.resolvingId === id}
            testId={`ops-resolve-${id}`}
            onTap={isFree ? resolve : undefined}
          />
        </div>
      )}
    </Card>
  )
})

/**
 * The reason typed for an earlier try is filled in again, so after a failure it needn't be written
 * a second time.
 */
const askWhy = (t: Texts, typed: string | undefined): Promise<string | undefined> =>
  askReason({
    title: t.reasonTitle,
    label: t.reasonHint,
    yes: t.markResolved,
    no: t.cancel,
    typed,
    ...resolveReason,
    counted: true,
    fieldTestId: 'ops-resolve-reason',
    yesTestId: 'ops-resolve-confirm',
  })

/**
 * Serves both the loading and the resolving, which differ only in the text for other statuses: a
 * 500 gives questionsDidNotLoad in the list and notResolved after a tap.
 */
function whyNot(status: number, t: Texts, otherwise: string): string {
  const known: Readonly<Record<number, string>> = {
    0: t.noConnection,
    403: t.ownerOrAdminOnly,
    404: t.notTurnedOn,
    503: t.unavailable,
  }
  return known[status] ?? otherwise
}
