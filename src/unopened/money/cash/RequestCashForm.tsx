/*
 * Lets the user pick a member of the team, type an amount and a reason, and send a request for
 * cash. RequestCashForm loads the users and passes them to Members, which narrows them to those
 * who can be asked and groups them by role. What is picked and typed lives in the entry of
 * useCashRequest, and the amount and the reason show up once somebody is picked. On sending, the
 * amount is checked first, then send runs, and success is told to the user and to the parent
 * through onSent. AskedNote is exported for the page that speaks of sending money.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import type { TenantUser } from '#data/money/cash/TenantUser.ts'
import { tellUsersApart } from '#data/money/cash/tellApart.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { AmountField, CustomTextField } from '#kit/controls/Field.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { BanknotesIcon, BulbIcon, CheckCircleIcon, GroupIcon, InfoIcon, SendIcon, WarningIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import { BalanceCard } from './BalanceCard.tsx'
import styles from './cash.module.css'
import { roleWords } from './entryLook.ts'
import { Letters } from './Letters.tsx'
import { byRole, candidates, nameOf } from './membersToAsk.ts'
import { useCashRequest, wrongAmount } from './useCashRequest.ts'

/**
 * The values are text because they are compared with typed.amount, which holds what stands in the
 * field. Typing 500 by hand therefore marks the ₹500 chip, while 750 marks none.
 */
const QUICK = [
  { value: '500', label: '₹500' },
  { value: '1000', label: '₹1k' },
  { value: '2000', label: '₹2k' },
  { value: '5000', label: '₹5k' },
  { value: '10000', label: '₹10k' },
] as const

/**
 * Looked up by the role under which byRole groups people. The lookup asserts that an ink is there,
 * so a role that byRole newly lets through needs its line here too.
 */
const ROLE_INKS: Readonly<Record<string, string>> = {
  admin: 'var(--purple)',
  manager: 'var(--orange)',
  assistant_manager: 'var(--blue)',
  executive: 'var(--accent)',
  salesman: 'var(--green-live)',
}

const small = { width: 18, height: 18, 'aria-hidden': true } as const

/** Also where a page speaks of sending: whoever accepts is the one who pays. */
export const AskedNote = () => (
  <Strip tone="plain" icon={<InfoIcon {...small} />}>
    Request cash from team members. They must approve before transfer.
  </Strip>
)

/** Asks one member of the team for cash. He has to accept before any moves. */
export const RequestCashForm = observer(function RequestCashForm({ onSent }: { onSent: () => unknown }) {
  // The lists object is handed in by the hook, and this picks the users from it.
  const people = useCashList((lists) => lists.users())
  // For a list that came back empty. Members has a message of its own for a list with people in it
  // of whom none can be asked.
  const nobody = (
    <ModernEmptyState
      icon={<GroupIcon width={48} />}
      title="No Team Members"
      text="There are no other users to request cash from at the moment."
    />
  )
  // The balance card stands outside LoadView, so it doesn't depend on how the loading of the users
  // ends.
  return (
    <div className={styles.form}>
      <BalanceCard label="My Cash Balance" />
      <LoadView of={people} empty={nobody} failed="Error Loading Users" saysWhy>
        {(all) => <Members all={all} onSent={onSent} />}
      </LoadView>
    </div>
  )
})

const Members = observer(function Members({ all, onSent }: { all: readonly TenantUser[]; onSent: () => unknown }) {
  const app = useApp()
  // The shop is passed as a function, so the hook can read the selected shop when it needs it and
  // isn't tied to the one of the first render.
  const { entry, typed, change, field, send } = useCashRequest(() => app.get(ShopSelectionProvider).selectedShop?.id)
  const { saving } = entry
  // Empty text means that there is nothing to complain of. It is set on sending and not while
  // typing.
  const [wrong, setWrong] = useState('')
  const members = candidates(all, app.session.getUserId())
  const ofRoles = byRole(members)
  // Worked out over the same members that are listed, since whether two people need telling apart
  // depends on who else stands there. The result is looked up by id.
  const details = tellUsersApart(members)
  // This return has to stay below the hooks, because React needs them to run in the same order on
  // each render.
  if (ofRoles.length === 0) {
    return (
      <>
        <ModernEmptyState
          icon={<BanknotesIcon width={48} />}
          title="No Cash Available"
          text="There are no team members available to request cash from."
        />
        <Strip tone="plain" icon={<BulbIcon {...small} />}>
          Try again later or contact your manager
        </Strip>
      </>
    )
  }
  // Found anew in the current list on each render, so the balance shown below follows the list. If
  // the person drops out of it, picked is undefined and the amount fields go away, though personId
  // is still kept.
  const picked = members.find(({ id }) => id === typed.personId)
  const ask = async () => {
    // Gives the message to show, or empty text when the amount will do.
    const problem = wrongAmount(typed.amount, 'Please enter amount')
    // What may have arrived was whole.
    if (!saving.locked) setWrong(problem)
    // A locked entry goes on to send whatever the check says, because the question then is what
    // became of the earlier attempt.
    if (problem && !saving.locked) return
    // When send doesn't succeed, the form stays open with what was typed, and neither the success
    // message nor onSent follows.
    if (!(await send())) return
    SnackbarHelper.showSuccess(`Request sent for ${formatRupees(readTypedRupees(typed.amount) ?? 0)}`)
    onSent()
  }
  // The inputs sit inside SureFields and the button outside it, both tied to the same entry. The
  // button also stays while saving is locked with nobody picked, as otherwise an attempt with an
  // unknown end couldn't be taken up again.
  return (
    <>
      <SureFields of={entry}>
        <AskedNote />
        {members.every(({ currentBalance }) => currentBalance <= 0) && (
          <Strip tone="warn" icon={<WarningIcon {...small} />}>
            No team members have cash available right now
          </Strip>
        )}
        <h2 className={styles.heading}>Select Team Member</h2>
        {ofRoles.map(([role, ofRole]) => (
          <section key={role}>
            <p className={styles.role}>
              <Tag label={roleWords(role)} ink={inkOf(ROLE_INKS[role]!)} fill={fillOf(ROLE_INKS[role]!)} />
              {ofRole.length}
            </p>
            {ofRole.map((one) => (
              <PickLine
                key={one.id}
                group="cash-member"
                isPicked={one.id === typed.personId}
                testId={`cash-member-${one.id}`}
                title={<Member of={one} details={details.get(one.id)} />}
                onPick={() => change({ personId: one.id })}
              />
            ))}
          </section>
        ))}
        {picked && (
          <>
            <h2 className={styles.heading}>Request Amount</h2>
            {picked.currentBalance > 0 ? (
              <Strip tone="good" icon={<CheckCircleIcon {...small} />}>
                User has {formatRupees(picked.currentBalance)} available
              </Strip>
            ) : (
              <Strip tone="warn" icon={<InfoIcon {...small} />}>
                User has no cash - they can still approve &amp; fulfill later
              </Strip>
            )}
            {/* For each member anew, so that one can type at once. */}
            <AmountField
              key={picked.id}
              label="Request Amount"
              isLabelHidden
              isBig
              autoFocus
              hint="0"
              error={wrong}
              testId="cash-amount"
              {...field('amount')}
            />
            <ChoiceChips
              label="Request Amount"
              look="outlined"
              items={QUICK}
              value={QUICK.find(({ value }) => value === typed.amount)?.value}
              onPick={(amount) => change({ amount })}
            />
            <CustomTextField
              label="Reason"
              note="Optional"
              hint={'e.g., "Shop float", "Daily expenses", "Change needed"...'}
              lines={3}
              testId="cash-reason"
              {...field('reason')}
            />
          </>
        )}
      </SureFields>
      {(picked || saving.locked) && (
        <SureButton
          of={saving}
          label="Send Request"
          icon={<SendIcon />}
          refused={() => ''}
          testId="cash-ask"
          errorTestId="cash-ask-error"
          onSave={ask}
        />
      )}
    </>
  )
})

/**
 * A balance of 0 or less reads "Balance: ₹0", and one of 250 reads "Available:" with the formatted
 * amount. The data-has attribute carries the same distinction to the stylesheet.
 */
const Member = ({ of, details }: { of: TenantUser; details: string | undefined }) => (
  <span className={styles.member}>
    <Letters name={nameOf(of)} />
    <span className={styles.words}>
      <b>{nameOf(of)}</b>
      {details && <small>{details}</small>}
      <small data-has={of.currentBalance > 0}>
        {of.currentBalance > 0 ? `Available: ${formatRupees(of.currentBalance)}` : 'Balance: ₹0'}
      </small>
    </span>
  </span>
)
