/*
 * Shows the payouts of tips as cards, each with its sum, period, status and the steps still
 * possible. A pending payout is approved first and then marked as paid, and it can be cancelled
 * until it is processing. The tips state sends each step and keeps its progress per payout; the
 * buttons and messages here follow that progress. Paying and cancelling ask the user first.
 */
import { observer } from 'mobx-react-lite'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { TipsState } from '#data/money/tips/TipsState.ts'
import type { PayoutStatus, TipPayout } from '#data/money/tips/tipRecords.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CardIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { moneyTexts } from '../texts/index.ts'
import { TipsList } from './TipsList.tsx'
import styles from './tips.module.css'

/**
 * The record type demands a colour for every status, so a new status doesn't compile until it has
 * one.
 */
const TONES: Readonly<Record<PayoutStatus, string>> = {
  pending: 'var(--amber-live)',
  approved: 'var(--blue-live)',
  processing: 'var(--violet-live)',
  paid: 'var(--green-live)',
  cancelled: 'var(--ink-soft)',
}
/**
 * Keys into the texts, by the kind of step. `as const` keeps them literal, so the compiler can
 * check that the texts have them.
 */
const DONE = { approve: 'payoutApproved', pay: 'payoutPaid', cancel: 'payoutCancelled' } as const
const FAILED = {
  approve: 'payoutNotApproved',
  pay: 'payoutNotPaid',
  cancel: 'payoutNotCancelled',
} as const

/**
 * The button for a new payout only tells that this is still to come. The list itself is drawn by
 * `TipsList`, which calls back with the loaded payouts.
 */
export const PayoutsTab = observer(function PayoutsTab({ tips }: { tips: TipsState }) {
  const t = useTexts(moneyTexts)
  return (
    <div className={styles.page}>
      <header>
        <h2>{t.payouts}</h2>
        <CustomButton
          kind="text"
          label={t.createPayout}
          testId="tips-new-payout"
          onTap={() => SnackbarHelper.showInfo(t.createPayoutSoon)}
        />
      </header>
      <TipsList
        of={tips.payouts}
        notLoaded={t.payoutsNotLoaded}
        failedTestId="tips-payouts-failed"
        none={{ Icon: CardIcon, title: t.noPayouts, text: t.createFirstPayout }}
      >
        {(all) => (
          // "Mark Paid" comes to stand where "Approve" was.
          <StillRows ids={all.map(({ id, status }) => id + status)}>
            {all.map((payout) => (
              <PayoutCard key={payout.id} payout={payout} tips={tips} />
            ))}
          </StillRows>
        )}
      </TipsList>
    </div>
  )
})

/**
 * Paid and cancelled payouts are at their end, so their cards carry no steps.
 */
const PayoutCard = observer(function PayoutCard({ payout, tips }: { payout: TipPayout; tips: TipsState }) {
  const { id, status, totalAmount, employeeCount, periodStart, periodEnd } = payout
  // One tone colours both the icon and the tag, as ink and as fill.
  const tone = TONES[status]
  const t = useTexts(moneyTexts)
  const { date } = useDates()
  // Gives both ends of the period the same form, such as "Mar 5, 2024".
  const day = (one: IsoDay) => date(one, 'MMM d, y')
  return (
    <Card pad={12} testId={`payout-${id}`}>
      <div className={styles.card}>
        <Row
          inCard
          lead={<IconBox icon={<CardIcon width={22} />} tone={inkOf(tone)} fill={fillOf(tone)} />}
          title={formatWholeRupees(totalAmount)}
          sub={t.payoutOf(t.employees(employeeCount), day(periodStart), day(periodEnd))}
          side={<Tag label={t[status]} ink={inkOf(tone)} fill={fillOf(tone)} testId={`payout-${id}-status`} />}
        />
        {status !== 'paid' && status !== 'cancelled' && <Steps payout={payout} tips={tips} />}
      </div>
    </Card>
  )
})

/**
 * The buttons for the next step of one payout. It draws them for pending, approved and processing
 * payouts, as the card leaves it out for the others.
 */
const Steps = observer(function Steps({ payout, tips }: { payout: TipPayout; tips: TipsState }) {
  const t = useTexts(moneyTexts)
  const older = useTexts(olderTexts)
  // Holds the kind of step chosen last and the state of its saving; the error text and the success
  // message both depend on it.
  const step = tips.stepOn(payout)
  // Approved and processing payouts both go on to 'pay'.
  const next = payout.status === 'pending' ? 'approve' : 'pay'
  // Reads the kind when it is called and not when it is made, so it names the step chosen by then.
  const tell = () => SnackbarHelper.showSuccess(t[DONE[step.kind]])
  const go = async () => {
    // Any answer but 'saved' gets no success message.
    if ((await tips[next](payout)) === 'saved') tell()
  }
  // Nobody can take it back, and the staff would never get its money.
  const pay = async () => {
    // Chosen before the question opens, so that the messages already speak of paying.
    step.choose('pay')
    const isPaid = await askSure({
      title: t.askPaid,
      text: `${formatWholeRupees(payout.totalAmount)} · ${t.employees(payout.employeeCount)}`,
      yes: t.markPaid,
      saving: step.saving,
      // The dialog calls this itself, and the success message comes only after it has closed with
      // a yes.
      save: () => tips.pay(payout),
      failed: t.payoutNotPaid,
      testId: 'payout-pay',
    })
    if (isPaid) tell()
  }
  const cancel = async () => {
    // As with paying, the choice comes first, or a failed cancelling could be reported in the
    // words of another step.
    step.choose('cancel')
    const isCancelled = await askSure({
      title: t.askCancelPayout,
      text: t.cancelPayoutExplained,
      yes: t.cancelPayout,
      no: t.keep,
      danger: true,
      saving: step.saving,
      save: () => tips.cancel(payout),
      failed: t.payoutNotCancelled,
      testId: 'payout-cancel',
    })
    if (isCancelled) tell()
  }
  // Approving is sent at once, while paying opens the question first. When the state of the saving
  // is 'unknown', a tap goes straight to the tips state without the question.
  const goOn = next === 'approve' || step.saving.state === 'unknown' ? go : pay
  // Used by both forms of buttons below, so they show the same progress and the same error.
  const shared = { of: step.saving, failed: t[FAILED[step.kind]] }
  const testId = `payout-${payout.id}`
  // A payout in processing can't be cancelled here any more, so it gets a single button. Its test
  // id still ends in "-approve".
  if (payout.status === 'processing') {
    return (
      <SureButton
        {...shared}
        label={t.markPaid}
        testId={`${testId}-approve`}
        errorTestId={`${testId}-error`}
        onSave={goOn}
      />
    )
  }
  return (
    <ApproveOrReject
      {...shared}
      words={{ approve: next === 'approve' ? older.approve : t.markPaid, reject: t.cancel }}
      testId={testId}
      onApprove={goOn}
      onReject={cancel}
    />
  )
})
