/*
 * Draws the parts of the accounts tab with made-up figures that strain the layout. The rows are
 * raw records passed through the same kind of `read…` functions that the data modules offer, and a
 * `KhateState` is filled by `take` instead of by `load`. The cards then read that state as they
 * would in the app, except `TeamBox`, which gets its rows directly.
 */
import { useState } from 'react'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readCashCollection } from '#data/money/cash/CashCollection.ts'
import { readCashTransaction } from '#data/money/cash/CashTransaction.ts'
import { readCashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { readTeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './accounts.module.css'
import { CashCard } from './CashCard.tsx'
import { KhateState } from './KhateState.ts'
import { LedgerBox } from './LedgerBox.tsx'
import { PartialFailure } from './PartialFailure.tsx'
import { SalesCard } from './SalesCard.tsx'
import { TeamBox } from './TeamBox.tsx'

/**
 * Only the first team row gets these two fields, so rows with and without them stand below each
 * other.
 */
const unread = { unconfirmed_reason: 'parcha_back_unread', unconfirmed_since: '2026-01-05T10:00:00Z' }
const name = 'Venkata Subrahmanyeswara Ramachandrappa'
const at = '2026-01-05T10:00:00Z'

/**
 * Three shapes of a row: a long name with a large amount and paise, one with neither name nor
 * time, and a negative balance.
 */
const team = [
  { user_id: '1', full_name: name, current_balance: 12_34_567.5, last_updated_at: at, ...unread },
  { user_id: '2', current_balance: 40 },
  { user_id: '3', full_name: 'Suresh Yadav', current_balance: -11_266, last_updated_at: at },
].map((one) => readTeamCashBalance(new JsonFields(one)))

/**
 * A large amount, a negative one described by `params`, and zero. The shared date comes before
 * `...one`, so a row that brings its own `transaction_date` would keep it.
 */
const ledger = [
  { id: '1', transaction_type: 'collection_received', amount: 12_34_567.5, counterparty_name: name },
  { id: '2', amount: -900, params: { event: 'sale_rejected', date: at, amount: 900, note: 'Galat din' } },
  { id: '3', transaction_type: 'submission', amount: 0, counterparty_name: 'Main account' },
].map((one) => readCashTransaction(new JsonFields({ transaction_date: at, ...one })))

const deposit = readCashSubmission(new JsonFields({ id: '1', deposit_date: at, bank_account_name: name }))

/**
 * It names a receiver but no sender, so the title of its row has only the receiver's name to go
 * by.
 */
const handover = readCashCollection(new JsonFields({ id: '1', amount: 5000, to_user: { name }, to_user_id: '1' }))

/** The accounts of a shop of which something could not be loaded, with long names. */
export default function AccountsGallery() {
  const app = useApp()
  // Built in the initializer so that later renders keep this state and its figures instead of
  // making a new one.
  const [state] = useState(() => {
    // The shop id mustn't be empty: only with one does the constructor create `sales`, and without
    // it the `take` on `sales` below would be skipped silently.
    const state = new KhateState(app, 'shop')
    state.cash.take({
      balance: 12_34_567.5,
      isOfSeveralShops: true,
      isUnconfirmed: true,
      takenToBank: 12_34_567.5,
      deposit,
      team,
      ledger,
      waiting: [handover],
      isPartial: true,
    })
    const others = { card: 12_345.5, credit: 1_23_456.5, unsaid: 8491 }
    state.sales?.take({ adhoora: false, nakad: 12_34_567.5, upi: 1_23_456.5, ...others, parche: 31, rawCount: 31 })
    return state
  })
  return (
    <div className={styles.tab} data-look="v2">
      <PartialFailure state={state} />
      <CashCard state={state} shopId="shop" />
      <SalesCard state={state} isOfNow />
      <TeamBox team={team} />
      <LedgerBox state={state} shopId="" isComing={false} />
    </div>
  )
}
