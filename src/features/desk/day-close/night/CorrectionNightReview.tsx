/*
 * Shows one night in two shapes: the saved count once there is a receipt, or a form of notes, UPI
 * receipts and expenses. NightReviewState holds what is typed, and its status decides what may be
 * done; the parts here read from it and hand taps back. Sending goes through check(), then a
 * question with the amounts, then submit(). The pieces of the form are observers of their own, so
 * that typing needn't redraw the whole page.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import type { ReportedNight } from '#data/desk/day-close/night/reportedNight.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { NoteCounts } from '#kit/cash/NoteCounts.tsx'
import { V2Button } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { V2FormHint, V2FormSection } from '#kit/layout/FormText.tsx'
import { V2FormRow } from '#kit/layout/KeyValue.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { AmberNote } from '#kit/sales/V2BotCard.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { amountLines, amountsOfDraft } from '../dayAmounts.ts'
import { StepText } from '../StepText.tsx'
import { closedAmountTexts } from '../texts/index.ts'
import type { NightReviewInput } from './doors.ts'
import { NightEntries } from './NightEntries.tsx'
import { NightReviewState } from './NightReviewState.ts'
import styles from './night.module.css'
import { SavedNight } from './SavedNight.tsx'
import { ToldFigures } from './ToldFigures.tsx'
import { nightTexts } from './texts/index.ts'

/** The count of one night: what the server holds of it, or the form. */
export default observer(function CorrectionNightReview({
  close,
  ...input
}: ScreenProps<NightReviewInput, 'received' | 'slip'>) {
  const app = useApp()
  const t = useTexts(nightTexts)
  const { takeSlipPhoto } = useTexts(cashTexts)
  const dates = useTexts(dateTexts)
  // Made once for as long as the page is mounted; an input that changes later isn't taken up.
  const [state] = useState(() => new NightReviewState(app, input))
  // start() answers with its own clean-up, which React runs when the page goes: the listeners end
  // and isActive() turns false.
  useEffect(() => state.start(), [state])
  const { status, busy, receipt, acceptsNightInput } = state
  // Only 'received' leads on. A night that was already there on opening is 'existing' and stays on
  // the screen.
  const isEnd = input.leadsOn && status === 'received'
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    if (isEnd) close('received')
  }, [isEnd])
  // Whatever is neither saved, ready nor loading is drawn as bad, 'held' and 'changed' alike.
  const isSaved = status === 'existing' || status === 'received'
  const tone = isSaved ? 'good' : status === 'ready' || status === 'loading' ? undefined : 'bad'
  // A receipt hides the form until edit() clears it. With neither a receipt nor acceptsNightInput,
  // only the status is left. The slip button just ends the page with 'slip'; the form below it
  // doesn't wait for the photo.
  return (
    <ReviewPage work={state.work} title={t.title} shopId={input.scope.shopId} onBack={close}>
      <div>
        <h2 className={styles.day}>{formatDayMonthYear(dates, input.scope.businessDay)}</h2>
        <V2FormHint text={t.scope} />
      </div>
      <ReviewStatus text={t[status]} busy={busy} tone={tone} testId="night-status" />
      {receipt ? (
        <SavedNight state={state} receipt={receipt} />
      ) : (
        acceptsNightInput && (
          <>
            {input.needsSlip && (
              <>
                <AmberNote>{t.slipFirst}</AmberNote>
                <V2Button label={takeSlipPhoto} testId="night-slip" onTap={() => close('slip')} />
              </>
            )}
            <NightForm state={state} told={input.reported ?? []} />
          </>
        )
      )}
    </ReviewPage>
  )
})

interface FormProps {
  state: NightReviewState
  told: readonly ReportedNight[]
}

const NightForm = observer(function NightForm({ state, told }: FormProps) {
  const t = useTexts(nightTexts)
  const fields = useRef<HTMLFieldSetElement>(null)
  // Shut while a request runs and while sent is set: a form that may still arrive has to go again
  // unchanged, so 'repeat' locks the fields as 'unknown' does.
  const isOpen = !state.isLocked && state.isActive()
  // These names begin the labels of the rows, as in 'UPI · Suresh'. By that beginning the state
  // tells a reported row from one typed by hand.
  const take = (one: ReportedNight) => state.fillIn(one, { upi: 'UPI', expenses: t.otherExpenses })
  return (
    <>
      {told.length > 0 && <ToldFigures told={told} onTake={isOpen ? take : undefined} />}
      <fieldset ref={fields} className={styles.fields} disabled={!isOpen}>
        <V2FormSection title={t.cash} />
        <V2FormCard>
          <NoteCounts
            notes={NIGHT_NOTES}
            textOf={(note) => state.notes.get(note)!.text}
            onType={state.typeNote}
            maxLength={7}
            testId="night-note"
          />
          <Counted state={state} />
        </V2FormCard>
        <Total state={state} />
        <NightEntries name="upi" title={t.upi} none={t.noUpi} section={state.upi} />
        <NightEntries name="expenses" title={t.expenses} none={t.noExpenses} section={state.expenses} />
      </fieldset>
      <Foot state={state} onInvalid={() => fields.current?.querySelector('[aria-invalid]')?.scrollIntoView(IN_SIGHT)} />
    </>
  )
})

const Total = observer(function Total({ state }: { state: NightReviewState }) {
  const { total } = useTexts(cashTexts)
  return (
    <V2FormCard fill="var(--good-fill)" testId="night-total">
      <V2FormRow big label={total} value={formatPaiseRupees(state.cash)} />
    </V2FormCard>
  )
})

/**
 * Centred, to keep the marked field away from the edges of the screen.
 */
const IN_SIGHT = { block: 'center' } as const

/**
 * The mark is set by a failed check() and goes with the next change of the tick.
 */
const Counted = observer(function Counted({ state }: { state: NightReviewState }) {
  const { counted } = useTexts(nightTexts)
  return (
    <CheckRow
      checked={state.isCounted}
      isWrong={state.isCountedMissing}
      testId="night-cash-counted"
      onChange={state.tickCounted}
    >
      {counted}
    </CheckRow>
  )
})

interface FootProps {
  state: NightReviewState
  onInvalid: () => void
}

/** The form is longer than the screen: what has become of it stands here too, where the finger is. */
const Foot = observer(function Foot({ state, onInvalid }: FootProps) {
  const t = useTexts(nightTexts)
  const { cancel } = useTexts(commonTexts)
  const amounts = useTexts(closedAmountTexts)
  const forms = useTexts(formTexts)
  const { status, busy, sent, notSaved } = state
  const isActive = state.isActive()
  // check() marks the faults and gives nothing when the form can't go. The draft that it does give
  // is both shown in the question and sent, so what goes out is what was confirmed.
  const submit = async () => {
    const draft = state.check()
    if (!draft) {
      // The marks are drawn first.
      requestAnimationFrame(onInvalid)
      return
    }
    const question = {
      title: t.confirm,
      text: <StepText figures={amountLines(amounts, amountsOfDraft(draft))} exact={t.warning} />,
      yes: t.confirm,
      no: cancel,
      yesTestId: 'night-confirm',
    }
    // submit() asks isActive() once more, as the page may have lost its right to send while the
    // question stood open.
    if (await confirm(question)) await state.submit(draft)
  }
  // These two don't say why a try failed, so notSaved chooses the words. A more exact code such as
  // 'changed' keeps its own text.
  const isPlain = status === 'ready' || status === 'unavailable'
  const failed = notSaved === 'unanswered' ? forms.notSavedNoNetwork : forms.notSaved
  const ready = sent === 'repeat' && forms.notKnownYet
  // A ready form has words here only after a failed try or when it may still arrive ('repeat');
  // loading has none.
  const trouble = notSaved && isPlain ? failed : status === 'ready' ? ready : status !== 'loading' && t[status]
  // After 'unknown' submit() would refuse with 'uncertain', so the button looks the entry up
  // instead. Neither button has a handler once isActive() is false.
  return (
    <div className={styles.foot}>
      <FormError text={trouble || undefined} isOpen={sent !== undefined} />
      {sent === 'unknown' ? (
        <V2Button
          outlined
          label={t.check}
          busy={busy}
          testId="night-recover"
          onTap={isActive ? state.recover : undefined}
        />
      ) : (
        <V2Button label={t.submit} busy={busy} testId="night-submit" onTap={isActive ? submit : undefined} />
      )}
    </div>
  )
})
