/*
 * Draws the form for a shop's cash deposit at the bank and sends it off. One JamaFormState holds
 * all that is typed; the parts of the page read it while they are drawn and write back through its
 * methods, so they need not know of each other. The state also judges the input: its problem
 * appears in the foot and takes the button's action away until it is empty. A send that succeeds
 * shows the amount in a snack and closes the screen with true, while a failed one leaves the form
 * open.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { NOTES } from '#core/money/notes.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { bankScreen } from '#features/money/banks/screens.ts'
import { NoteCounts } from '#kit/cash/NoteCounts.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { DayField } from '#kit/dates/DayField.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { V2FormHint, V2FormSection } from '#kit/layout/FormText.tsx'
import { V2FormRow } from '#kit/layout/KeyValue.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { useOnceOnline } from '#kit/layout/useOnceOnline.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { PhotoField } from '#kit/photos/PhotoField.tsx'
import { ShopChoice } from '#kit/pick/ShopChoice.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import styles from './deposits.module.css'
import type { JamaInput } from './doors.ts'
import { JamaFormState, NO_SLIP } from './JamaFormState.ts'
import { depositTexts } from './texts/index.ts'

type Props = ScreenProps<JamaInput, true>

const DAYS_BACK = 60

/** The classic interface has a view of its own for the same state: `SubmitCashForm`. */
const JamaForm = observer(function JamaForm({ shopId, shopName, close }: Props) {
  const app = useApp()
  const t = useTexts(cashTexts)
  // Made in the initializer of useState, so later changes of the props don't reach a form that is
  // already open. An empty shopId is left out, and the state then takes the user's shop if he has
  // exactly one, or else lets him pick. An empty shopName is passed on and used as it is.
  const [form] = useState(
    () => new JamaFormState(app, { ...(shopId && { shopId }), ...(shopName !== undefined && { shopName }) }),
  )
  // The form stays the same while the screen is mounted, so a redraw doesn't load again.
  useEffect(() => {
    void form.load()
  }, [form])
  // The hook gets the function while the list of accounts has failed and no earlier value is
  // there; otherwise it gets false, and there is nothing to repeat.
  useOnceOnline(form.areAccountsMissing && form.load)
  return (
    <V2Page
      pad="12px 16px 24px"
      title={t.bankDeposit}
      subtitle={form.mustPickShop ? '' : form.shop.name}
      onBack={close}
      bottom={<Foot form={form} onSent={() => close(true)} />}
      onRefresh={form.load}
    >
      {form.isLoading ? (
        <Waiting />
      ) : (
        <SureFields of={form.entry}>
          <div className={styles.form}>
            <Held form={form} />
            <Amount form={form} />
            <Slip form={form} />
            <Details form={form} />
          </div>
        </SureFields>
      )}
    </V2Page>
  )
})

export default JamaForm

/**
 * The parts get the form from JamaForm and never make their own. Each is an observer, so typing
 * redraws those that read the changed field.
 */
interface PartProps {
  form: JamaFormState
}

const Held = observer(function Held({ form }: PartProps) {
  const t = useTexts(cashTexts)
  const { shop } = useTexts(commonTexts)
  // Compared with undefined below, so a balance of 0 still draws the card, while an unknown one
  // draws none. The sum already taken to the bank is tested for truth instead: 0 leaves its line
  // out.
  const held = form.balance.fresh
  const taken = form.takenToBank.fresh
  return (
    <>
      {form.mustPickShop && (
        <div className={styles.shop}>
          <ShopChoice
            label={shop}
            shopId={form.shop.id}
            testId="jama-shop"
            onPick={({ id, name }) => form.change({ shop: { id, name } })}
          />
        </div>
      )}
      {held !== undefined && (
        <V2FormCard testId="jama-held">
          <V2FormRow label={t.cashWithYou} value={formatSignedRupees(held)} />
          {Boolean(taken) && <p className={styles.taken}>{t.takenToBank(formatPaiseRupees(taken!))}</p>}
        </V2FormCard>
      )}
    </>
  )
})

/**
 * A change of the source hides the other input but doesn't empty it, so the user can switch back
 * and find his counts or his amount again. The state's total follows the source: with "500.50"
 * typed from the receipt it is 500.5, whatever the counts say.
 */
const Amount = observer(function Amount({ form }: PartProps) {
  const t = useTexts(cashTexts)
  const bank = useTexts(bankTexts)
  return (
    <>
      <ChoiceChips
        look="form"
        label={t.bankDeposit}
        value={form.source}
        items={[
          { value: 'counted', label: t.countOfNotes, testId: 'jama-counted' },
          { value: 'receipt', label: bank.depositReceipt, testId: 'jama-receipt' },
        ]}
        onPick={(source) => form.change({ source })}
      />
      {form.source === 'receipt' ? (
        <>
          <div className={styles.receipt}>
            <V2Field
              label={bank.amountOnReceipt}
              keyboard="decimal"
              filter="plainRupees"
              value={form.amount}
              testId="jama-amount"
              onChange={(amount) => form.change({ amount })}
            />
          </div>
          <V2FormHint text={bank.enterAmountOnReceipt} />
        </>
      ) : (
        <>
          <V2FormSection title={t.countOfNotes} />
          <Notes form={form} />
          <Total form={form} />
          <V2FormHint text={t.amountFromCount} />
        </>
      )}
    </>
  )
})

/**
 * The fields show the text as it was typed, not the number read from it. The state reads "12" as
 * 12, but "1.5" or an empty field as 0, so a half-typed count never breaks the total.
 */
const Notes = observer(function Notes({ form }: PartProps) {
  return (
    <V2FormCard>
      <NoteCounts
        notes={NOTES}
        textOf={(note) => form.counts[note] ?? ''}
        onType={form.count}
        maxLength={7}
        testId="jama-note"
      />
    </V2FormCard>
  )
})

/**
 * Drawn for counted notes alone, since with a receipt the typed amount is the total already. Three
 * notes of 500 and two of 100 show 1700 here.
 */
const Total = observer(function Total({ form }: PartProps) {
  const { total } = useTexts(cashTexts)
  return (
    <V2FormCard fill="var(--good-fill)" testId="jama-total">
      <V2FormRow big label={total} value={formatPaiseRupees(form.total)} />
    </V2FormCard>
  )
})

/**
 * Another photo makes the address of an earlier upload useless: the state compares the photo
 * objects and uploads anew on the next first send. Without a photo the state reports a problem,
 * and nothing can be sent.
 */
const Slip = observer(function Slip({ form }: PartProps) {
  const t = useTexts(cashTexts)
  return (
    <>
      <V2FormSection title={t.bankSlip} />
      <PhotoField
        photo={form.photo}
        alt={t.bankSlip}
        take={t.takeSlipPhoto}
        attached={t.slipAttached}
        testId="jama-photo"
        onChange={(photo) => form.change({ photo })}
      />
    </>
  )
})

/**
 * "00123456" becomes "••3456"; a number of four digits or fewer is shown whole. An empty or
 * missing number is answered as it is, and labelOf drops it.
 */
const lastFour = ({ accountNumber }: TenantBankAccount) => accountNumber && `••${accountNumber.slice(-4)}`

const Details = observer(function Details({ form }: PartProps) {
  const app = useApp()
  const t = useTexts(cashTexts)
  const { bank, account: accountLabel, addBankAccount } = useTexts(bankTexts)
  const screen = useTexts(depositTexts)
  const { couldNotLoad } = useTexts(commonTexts)
  const { optional } = useTexts(workTexts)
  const { account, accounts, areAccountsMissing } = form
  // The general word for a bank stands in for a missing name, so the label is never empty. Without
  // an account number the separator goes too, as the empty part is filtered out before joining.
  const labelOf = (one: TenantBankAccount) => [one.bankName || bank, lastFour(one)].filter(Boolean).join(' · ')
  const pickAccount = async () => {
    const options = accounts.map((one) => ({ value: one.id, label: labelOf(one), testId: `jama-account-${one.id}` }))
    const chosen = await choose({ title: accountLabel, options, ...(account && { selected: account.id }) })
    // Without an answer the account stays as it was. The list may have been loaded again while the
    // choice was open; form.choose ignores an id that is no longer in it.
    if (chosen) form.choose(chosen)
  }
  // The accounts are also empty when their list failed to load, so emptiness alone doesn't prove
  // that there are none. Without the second test the user could be sent to add an account that
  // exists.
  const mayAdd = accounts.length === 0 && !areAccountsMissing && app.get(AuthProvider).may('addBanks')
  const addAccount = async () => {
    await open(bankScreen)
    // Loads after the bank screen has closed, so that a new account is found. It needs no picking:
    // the state falls back to the main account, else to the first.
    await form.load()
  }
  // The picker's hint and its tap test the same conditions in the same order and must stay in
  // step: load again, add an account, or pick one. With no accounts and no right to add, the tap
  // is undefined. The slip number is marked optional for counted notes alone, because the state
  // demands it with a receipt.
  return (
    <>
      <V2FormSection title={t.accountAndDate} />
      <V2FormCard>
        <div className={shared.stack10}>
          <div data-testid="jama-account-label">
            <PickField
              label={accountLabel}
              hint={areAccountsMissing ? couldNotLoad : mayAdd ? addBankAccount : t.noAccount}
              value={account && labelOf(account)}
              testId="jama-account-choice"
              onTap={
                areAccountsMissing ? form.load : mayAdd ? addAccount : accounts.length > 0 ? pickAccount : undefined
              }
            />
          </div>
          <DayField
            label={t.depositDate}
            value={form.day}
            daysBack={DAYS_BACK}
            testId="jama-date"
            onChange={(day) => form.change({ day })}
          />
        </div>
      </V2FormCard>
      <V2FormCard>
        <div className={shared.stack10}>
          <V2Field
            label={screen.slipNumber}
            note={form.source === 'receipt' ? undefined : optional}
            lines={2}
            value={form.slipNumber}
            testId="jama-slip-label"
            onChange={(slipNumber) => form.change({ slipNumber })}
          />
          <V2Field
            label={screen.note}
            note={optional}
            lines={2}
            value={form.remark}
            testId="jama-note-label"
            onChange={(remark) => form.change({ remark })}
          />
        </div>
      </V2FormCard>
    </>
  )
})

const Foot = observer(function Foot({ form, onSent }: PartProps & { onSent: () => void }) {
  const t = useTexts(cashTexts)
  const { depositAlreadySubmitted } = useTexts(bankTexts)
  const { sent } = useTexts(depositTexts)
  const { pleaseTryAgain } = useTexts(workTexts)
  const { saving, problem } = form
  const send = async () => {
    // Undefined unless the deposit is saved. A refused send, or one whose answer was lost, ends
    // here without a snack, and the form stays open.
    const amount = await form.send()
    if (!amount) return
    snack(sent(formatPaiseRupees(amount)), { tone: 'success' })
    onSent()
  }
  // Chooses the words for a refusal; undefined means that there are none of its own. The missing
  // slip must be tested first: the state marks that answer as not arrived, so the next test would
  // swallow it. An upload that failed with status 500 is thus told with "500", but one without a
  // status is not.
  const refused = ({ code, statusCode, mayHaveArrived }: ApiResponse) => {
    if (code === NO_SLIP && statusCode) return t.depositNotSent(t.slipNotUploaded(String(statusCode)))
    if (!mayHaveArrived) return undefined
    // The user may have been moved to another shop: told only to try again, he would do so for ever.
    if (statusCode === 403) return t.depositNotSent(t.notYourShop)
    return t.depositNotSent(statusCode === 409 ? depositAlreadySubmitted : pleaseTryAgain)
  }
  // A deposit that may have arrived was complete, and isn't checked again.
  const maySend = saving.state === 'unknown' || (!form.isLoading && !problem)
  // The line under the button tells why it can't be pressed, or, before anything is sent, what
  // happens to the deposit afterwards. Once a send has begun it stays away unless there is a
  // problem.
  return (
    <PageFoot>
      <SureButton
        of={saving}
        label={t.sendDeposit}
        refused={refused}
        testId="jama-bhejo"
        errorTestId="jama-galti"
        onSave={maySend ? send : undefined}
      />
      {!form.isLoading && (saving.state === 'idle' || problem) && (
        <p className={styles.ready} role="status" data-testid="jama-ready">
          {problem || t.awaitsManager}
        </p>
      )}
    </PageFoot>
  )
})
