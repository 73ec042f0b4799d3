/*
 * Draws one cash request as a card with its time left and two buttons, one to hand over the cash
 * and one to decline. The card keeps no state of its own: it reads the progress of the answer from
 * the shared `HandoverState`, and both buttons end in that state's `answer`. Declining first asks
 * for a reason, whose presence is what tells a refusal from a handover.
 */
import { observer } from 'mobx-react-lite'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { type CashRequest, timeLeft } from '#data/money/cash/CashRequest.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { HandoverState } from './HandoverState.ts'
import styles from './handover.module.css'
import { ShopLine } from './ShopLine.tsx'
import { handoverTexts } from './texts/index.ts'

interface Props {
  state: HandoverState
  request: CashRequest
}

/** Somebody asks this user for cash. */
export const RequestCard = observer(function RequestCard({ state, request }: Props) {
  const t = useTexts(cashTexts)
  const form = useTexts(formTexts)
  const { id, requester, amount, reason } = request
  const how = state.answerTo(request)?.state
  // While the outcome is unknown, `answer` reuses the stored answer and ignores its new arguments.
  // So the first button can check on an earlier refusal too, without turning it into a handover,
  // and declining is switched off.
  const isOpen = how === 'unknown'
  const details = state.detailsOf(requester)
  const handOver = () => state.answer(request)
  const refuse = async () => {
    const why = await askReason({
      as: 'sheet',
      title: t.decline,
      label: t.whyDecline,
      hint: t.reasonExample,
      missing: t.writeReason,
      yes: t.sendDecline,
      fieldTestId: 'v2-saunp-mana-kaaran',
      missingTestId: 'v2-saunp-mana-galti',
      yesTestId: 'v2-saunp-mana-bhejo',
    })
    // `answer` without a reason hands the cash over, so ending the sheet with none must stop here.
    if (why) await state.answer(request, why)
  }
  // The hook stands first because `&&` could otherwise skip it and change the order of hooks.
  // `isAnswering` covers every request, so sending one answer disables the buttons on all cards.
  const free = useIsStill() && !state.isAnswering
  return (
    <V2FormCard testId={`v2-saunp-mujhse-${id}`}>
      <h3 className={styles.asked}>{t.personAskedFor(requester.name, formatPaiseRupees(amount))}</h3>
      {details && (
        <p className={styles.details} data-lines="4">
          {details}
        </p>
      )}
      <ShopLine request={request} />
      {reason && <p className={styles.reason}>{reason}</p>}
      <TimeLeft state={state} request={request} />
      <div className={styles.answers}>
        <FormError text={isOpen ? form.notKnownYet : undefined} isOpen />
        <V2Button
          label={isOpen ? form.checkAgain : t.handOver}
          busy={how === 'saving'}
          testId={`v2-saunp-saunpo-${id}`}
          onTap={free ? handOver : undefined}
        />
        <V2Button
          outlined
          label={t.decline}
          testId={`v2-saunp-mana-${id}`}
          onTap={free && !isOpen ? refuse : undefined}
        />
      </div>
    </V2FormCard>
  )
})

/** A piece of its own, so that each second draws no more than this line anew. */
const TimeLeft = observer(function TimeLeft({ state, request }: Props) {
  const t = useTexts(handoverTexts)
  // `state.now` is read here and not in the card, which would otherwise be drawn each second.
  const time = timeLeft(request, state.now)
  if (!time) return null
  return (
    <p className={styles.time} data-testid={`v2-saunp-samay-${request.id}`}>
      {t.timeLeft(time)}
    </p>
  )
})
