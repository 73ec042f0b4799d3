/*
 * Shows one `JamaFormState` as a form for counted cash and sends it. The outer component loads the
 * form, then picks between waiting, a failure, an empty hand and the form itself. Inside, the note
 * rows write counts into the form, the total is read back from it and held against the balance,
 * and the button at the end is enabled by the same comparison. After a successful send the cash
 * lists are marked stale before the caller's `onSent` runs, which closes the page or sheet around
 * it.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { NOTES } from '#core/money/notes.ts'
import { formatRupees, toPaise } from '#core/money/rupees.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { type Note, notesFor } from '#data/money/cash/count/CountedNotes.ts'
import { countIn, type JamaFormState, NO_SLIP } from '#features/money/deposits/JamaFormState.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { BanknotesIcon, CheckCircleIcon, CleaningIcon, SparkleIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadFailed } from '#kit/layout/LoadView.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { NoteChip } from '#unopened/kit/cash/NoteChip.tsx'
import { CashLists } from '#unopened/money/cash/CashLists.ts'
import { Account, Details, Receipt } from './SubmitCashDetails.tsx'
import styles from './submissions.module.css'

interface Props {
  form: JamaFormState
  /** It has a page of its own, where the photo is looked at first and accounts say what is on them. */
  isPage: boolean
  /**
   * Runs only after a send that succeeded, never after a refusal or an unknown outcome.
   */
  onSent: () => unknown
}

/**
 * The parts inside the form can't end it; only the send button gets `onSent`.
 */
export type PartProps = Omit<Props, 'onSent'>

/**
 * Counted notes on their way to the bank, with the photo of the slip. The newer form is `JamaFormScreen`; both show a
 * `JamaFormState`, where all rules belong.
 */
export const SubmitCashForm = observer(function SubmitCashForm({ form, isPage, onSent }: Props) {
  const bhasha = useApp().get(Bhasha)
  // Depends on the form itself, because the sheet puts a new one in its place after each deposit,
  // and that one has to load, too.
  useEffect(() => {
    void form.load()
  }, [form])
  const { balance, saving } = form
  // An earlier send may or may not have arrived. The form must then stay reachable for another
  // try, even if the balance can't be loaded; the card shows a dash in its place.
  const isOpen = saving.state === 'unknown'
  if (form.isLoading) return <Waiting />
  if (balance.value === undefined && !isOpen) {
    return <LoadFailed failed="Error:" why={failureText(bhasha, balance.failure)} onRetry={balance.load} />
  }
  // Only an idle form gives way to this notice. If a deposit is on its way or its outcome is
  // unknown, a balance that has dropped to zero must not take the form and its button off the
  // screen.
  if ((balance.value ?? 0) <= 0 && saving.state === 'idle') {
    return (
      <StateView
        icon={<BanknotesIcon width={64} />}
        title="No Cash Available"
        text="You don't have any cash to submit to the bank."
      />
    )
  }
  return (
    <div className={shared.stack14}>
      <SureFields of={form.entry}>
        <TotalCard
          label="Cash in Hand"
          amount={balance.value === undefined ? '—' : formatRupees(balance.value)}
          testId="submit-held"
        />
        <Notes form={form} isPage={isPage} />
        <Total form={form} />
        <Receipt form={form} isPage={isPage} />
        <Account form={form} isPage={isPage} />
        <Details form={form} />
      </SureFields>
      <Send form={form} isPage={isPage} onSent={onSent} />
    </div>
  )
})

const Notes = observer(function Notes({ form, isPage }: PartProps) {
  const haptic = isPage ? undefined : 'light'
  // Gives back a tap handler. Clearing takes the same way as filling, with the notes for 0 rupees,
  // so both replace the counts through `countAll`.
  const fill = (rupees: number) => () => form.countAll(notesFor(rupees))
  return (
    <>
      <SideBySide>
        <CustomButton
          kind="outlined"
          haptic={haptic}
          icon={<SparkleIcon />}
          label="Auto Fill"
          testId="submit-fill"
          onTap={fill(form.balance.value ?? 0)}
        />
        <CustomButton
          kind="outlined"
          haptic={haptic}
          icon={<CleaningIcon />}
          label="Clear All"
          testId="submit-clear"
          onTap={fill(0)}
        />
      </SideBySide>
      <h2 className={styles.heading}>Denomination Breakdown</h2>
      <Card pad="4px 8px">
        {NOTES.map((note) => (
          <NoteRow key={note} form={form} note={note} />
        ))}
      </Card>
    </>
  )
})

const NoteRow = observer(function NoteRow({ form, note }: { form: JamaFormState; note: Note }) {
  // The text is kept beside the number: the stepper shows what was typed, while sums use what
  // `countIn` reads from it. A note without an entry stands at '0'. Typing and stepping both go
  // back as text through `form.count`; a count of 3 beside the 500 note shows the amount for 1500.
  const typed = form.counts[note] ?? '0'
  const count = countIn(typed)
  return (
    <div className={styles.count}>
      <NoteChip note={note} />
      <NumberStepper
        value={count}
        typed={typed}
        label={`₹${note}`}
        minusLabel={`₹${note} −`}
        plusLabel={`₹${note} +`}
        testId={`submit-${note}`}
        onType={(digits) => form.count(note, digits)}
        onChange={(next) => form.count(note, String(next))}
      />
      <b>{count < 1 ? '₹0' : formatRupees(count * note)}</b>
    </div>
  )
})

/**
 * Compares both sides in paise. Exactly the whole balance is still fine: with 1500 in hand, 1500
 * passes and 2000 doesn't. A balance that isn't there counts as 0, so any positive total is too
 * much.
 */
const isTooMuch = ({ total, balance }: JamaFormState): boolean => toPaise(total) > toPaise(balance.value ?? 0)

const Total = observer(function Total({ form }: { form: JamaFormState }) {
  const { total } = form
  // A total of 0 is marked bad as well, but only with the icon; the words about exceeding the cash
  // need a total above 0.
  const isGood = total > 0 && !isTooMuch(form)
  return (
    <TotalCard
      label="Total Amount"
      amount={formatRupees(total)}
      tone={isGood ? undefined : 'bad'}
      testId="submit-total"
    >
      {isGood ? (
        <CheckCircleIcon width={22} color="var(--good)" />
      ) : (
        <span className={styles.tooMuch}>
          <WarningIcon width={22} />
          {total > 0 && 'Exceeds available cash'}
        </span>
      )}
    </TotalCard>
  )
})

const Send = observer(function Send({ form, isPage, onSent }: Props) {
  const app = useApp()
  const { depositAlreadySubmitted } = useTexts(bankTexts)
  const { haptics } = app.platform
  // A first send needs a total above 0 that the balance covers, a `fresh` balance rather than just
  // some value, and a photo. With an unknown outcome none of this is asked again, since the
  // balance may already lack the cash that was sent. Otherwise the button gets no handler.
  const { saving, total, photo, balance } = form
  // What may have arrived was whole.
  const maySend =
    saving.state === 'unknown' || (total > 0 && balance.fresh !== undefined && !isTooMuch(form) && photo !== undefined)
  const send = async () => {
    if (!isPage) haptics.medium()
    // Undefined means it didn't go through: no notice, no stale lists, and the form stays open
    // with what was typed.
    if ((await form.send()) === undefined) return
    if (!isPage) haptics.heavy()
    SnackbarHelper.showSuccess('Cash submitted successfully! Awaiting approval.')
    void app.get(CashLists).stale('submissions', 'pendingSubmissions')
    onSent()
  }
  // The status is looked at first, so a 409 says that the deposit was already submitted, whatever
  // code comes with it. `NO_SLIP` tells a failed photo upload from the remaining failures.
  const refused = ({ code, statusCode }: ApiResponse) =>
    statusCode === 409
      ? depositAlreadySubmitted
      : code === NO_SLIP
        ? 'Failed to upload receipt photo'
        : 'Failed to submit cash'
  return (
    <SureButton
      of={saving}
      accent="var(--green-deep)"
      icon={<CheckCircleIcon />}
      label={`Submit ${formatRupees(total)} to Bank`}
      lead="Error: "
      refused={refused}
      testId="submit-send"
      errorTestId="submit-error"
      onSave={maySend ? send : undefined}
    />
  )
})
