/*
 * Leads through a bulk reset in two steps, choosing and reviewing, in one sheet. Both steps work
 * on the same BalanceReset, which holds the choice, the typed fields and the saving, so going back
 * loses nothing. The first step lets him on only when the reset is whole; the second sends it and
 * closes the sheet once it is saved. If it stays unknown whether the reset arrived, the second
 * step also lists what the people held at the last look.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { BalanceFields, balanceReason } from '#classic/kit/cash/BalanceFields.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { kitTexts } from '#classic/kit/texts/index.ts'
import { formatExactRupees, formatRupees } from '#core/money/rupees.ts'
import type { TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { tellHoldersApart } from '#data/money/cash/tellApart.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { LockIcon, WalletIcon, WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BalanceReset } from './BalanceReset.ts'
import styles from './cash.module.css'
import { roleWords } from './entryLook.ts'

/**
 * Text and not numbers, because the balance is kept as it is typed; '0' is also what it starts
 * with.
 */
const QUICK = [
  { value: '0', label: 'Reset to ₹0' },
  { value: '500', label: '₹500', testId: 'reset-500' },
  { value: '1000', label: '₹1,000' },
]

const icon = (Icon: typeof LockIcon) => <Icon width={20} />

/** Sets what several people hold to one new amount. It stays until the server has that. */
export const showBulkReset = (team: readonly TeamCashBalance[]): Promise<void> =>
  showSheet((close) => <BulkResetSheet team={team} onDone={() => close()} />, { maxHeight: 0.95 })

interface Props {
  /**
   * Taken over once, when the sheet opens. The balances in it are what the reset is compared with
   * before it is sent.
   */
  team: readonly TeamCashBalance[]
  onDone: () => void
}

const BulkResetSheet = observer(function BulkResetSheet({ team, onDone }: Props) {
  const app = useApp()
  // Made once for as long as the sheet is open. It must stay above the two steps: made inside one
  // of them, it would be lost at each change of step.
  const [reset] = useState(() => new BalanceReset(app, team))
  const [isReview, review] = useState(false)
  return (
    <div className={styles.form}>
      {isReview ? (
        <Review reset={reset} onBack={() => review(false)} onDone={onDone} />
      ) : (
        <Choose reset={reset} onCancel={onDone} onReview={() => review(true)} />
      )}
    </div>
  )
})

/**
 * The first step. Switching to single users starts with everybody ticked: of 5 people, 5 are still
 * selected, and unticking one leaves 4. Switching back ticks all again.
 */
const Choose = observer(function Choose({
  reset,
  onCancel,
  onReview,
}: {
  reset: BalanceReset
  onCancel: () => void
  /**
   * Called only for a whole reset: a valid amount, a reason and at least one person. Until then
   * the button has no tap handler.
   */
  onReview: () => void
}) {
  // The setForAll and change methods are handed on below without their object, and both use this,
  // so they must stay bound to the reset.
  const { team, members, isForAll } = reset
  // Made from the whole team and not from the ticked ones, so a person's details don't change as
  // others are ticked.
  const details = tellHoldersApart(team)
  return (
    <>
      <SheetHead title="Bulk Reset Balances" />
      <p className={shared.soft14}>{team.length} team members</p>
      <SwitchRow
        label="Reset All Users"
        sub={isForAll ? `All ${team.length} users will be reset` : `${members.length} user(s) selected`}
        isOn={isForAll}
        testId="reset-all"
        onChange={reset.setForAll}
      />
      {!isForAll && (
        <>
          <h3 className={styles.heading}>Select Users to Reset</h3>
          <div className={styles.members}>
            {team.map(({ userId, fullName, userName, role, currentBalance }) => (
              <CheckRow
                key={userId}
                checked={reset.isChosen(userId)}
                testId={`reset-user-${userId}`}
                onChange={(isChosen) => reset.choose(userId, isChosen)}
              >
                <b>{fullName || userName}</b>
                <br />
                <small>
                  {[roleWords(role), formatRupees(currentBalance), details.get(userId)].filter(Boolean).join(' • ')}
                </small>
              </CheckRow>
            ))}
          </div>
        </>
      )}
      <p className={styles.fact}>
        {icon(WalletIcon)}
        Current Total: {formatRupees(reset.total)}
      </p>
      <BalanceFields
        typed={reset}
        amountLabel="New Balance Amount (per user)"
        reasonLabel="Reason for Reset"
        quick={QUICK}
        notesLines={4}
        testId="reset"
        onChange={reset.change}
      />
      <Strip tone="bad" icon={icon(WarningIcon)}>
        This will reset {members.length} user(s) balances. An audit trail will be created for each user.
      </Strip>
      <SideBySide>
        <CustomButton kind="outlined" label="Cancel" onTap={onCancel} />
        <CustomButton label="Review Reset" testId="reset-review" onTap={reset.isWhole ? onReview : undefined} />
      </SideBySide>
    </>
  )
})

/**
 * The second step, which repeats what will be sent and sends it. Everything is read from the reset
 * at each render, so the figures are those that the send takes.
 */
const Review = observer(function Review({
  reset,
  onBack,
  onDone,
}: {
  reset: BalanceReset
  onBack: () => void
  onDone: () => void
}) {
  const t = useTexts(kitTexts)
  // Text that is no amount would give a newBalance of 0, but the first step doesn't let it
  // through: a 0 shown here was typed or picked.
  const { saving, members, newBalance, reason, seen } = reset
  const details = tellHoldersApart(reset.team)
  // Trimmed as it is when sent, so notes of spaces alone get no row.
  const notes = reset.notes.trim()
  const send = async () => {
    const count = await reset.send()
    // No count means that it isn't known to be saved. The sheet stays open, and the button shows
    // the saving's state and lets him try again.
    if (count === undefined) return
    // The count is the server's when it gives one, otherwise the number of people chosen: for 4
    // chosen and no number in the answer, it says 4.
    SnackbarHelper.showSuccess(`${count} user(s) reset to ${formatExactRupees(newBalance)}`)
    onDone()
  }
  // While the saving is locked there is no way back to the fields, so a reset that may have
  // arrived can't be changed and then sent as if it were the same.
  return (
    <>
      <SheetHead title="Confirm Bulk Reset" />
      <p className={styles.fact}>{icon(WarningIcon)}Please review the following changes</p>
      <div data-testid="reset-summary">
        <KeyValue line label="Users Affected" value={members.length} />
        <KeyValue line label="Current Total" value={formatRupees(reset.total)} />
        <KeyValue line strong label="New Balance (each)" value={formatRupees(newBalance)} />
        <KeyValue line label="Reason" value={balanceReason(t, reason) ?? 'N/A'} />
        {notes && <KeyValue line label="Notes" value={notes} />}
      </div>
      {saving.state === 'unknown' && seen && (
        <div data-testid="reset-seen">
          <h3 className={styles.heading}>Team Cash Holdings</h3>
          {seen.map(({ userId, fullName, userName, currentBalance }) => (
            <KeyValue
              key={userId}
              line
              label={[fullName || userName, details.get(userId)].filter(Boolean).join(' · ')}
              value={formatRupees(currentBalance)}
            />
          ))}
        </div>
      )}
      <Strip tone="bad" icon={icon(LockIcon)}>
        This action cannot be undone. All changes will be logged in the audit trail.
      </Strip>
      <SureButton
        of={saving}
        danger
        label="Confirm Reset"
        lead="Error: "
        testId="reset-confirm"
        errorTestId="reset-error"
        onSave={send}
      />
      <CustomButton kind="outlined" label="Go Back" onTap={saving.locked ? undefined : onBack} />
    </>
  )
})
