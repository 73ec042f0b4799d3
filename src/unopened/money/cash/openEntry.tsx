/*
 * Opens what lies behind one entry of a cash ledger. An entry that came from a sale sheet leads to
 * the details of that sale, which are fetched first while a ring blocks the page. Another entry is
 * shown in a sheet drawn from its own fields, with no question to the server. `saleOfEntry` makes
 * the choice, and `openSaleDetails` needs no entry, just the id of a sale.
 */
import { showSaleDetails } from '#classic/features/sales/sale-details/screens.ts'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { inkOf } from '#classic/kit/theme/tones.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import styles from './cash.module.css'
import { isCredit, typeLabel } from './entryLook.ts'

/** The sale sheet from which the cash came. */
export const saleOfEntry = ({
  transactionType,
  relatedEntityType,
  relatedEntityId,
}: CashTransaction): string | undefined =>
  transactionType === 'sale' && relatedEntityType === 'daily_sales' ? relatedEntityId || undefined : undefined

export async function openSaleDetails(app: App, id: string): Promise<void> {
  // Taken before the wait, so that an answer arriving after the session has changed is dropped:
  // neither the sale nor an error is then shown.
  const isCurrent = app.session.sameAsNow()
  const busy = (
    <span className={styles.busy}>
      <Ring size={24} />
    </span>
  )
  const answer = await blockWith(busy, dailySale(app.get(ApiClient), id))
  if (!isCurrent()) return
  // A success without data counts as a failure too, since there would be nothing to show.
  if (answer.success && answer.data) await showSaleDetails(answer.data)
  else SnackbarHelper.showError(failureText(app.get(Bhasha), answer, 'Failed to load sale details'))
}

export async function openEntry(app: App, entry: CashTransaction): Promise<void> {
  const saleId = saleOfEntry(entry)
  // A sale entry whose id is missing or "" gives undefined here and falls through to the plain
  // sheet.
  if (saleId) return openSaleDetails(app, saleId)
  await showSheet((close) => <EntryDetails entry={entry} now={app.get(ServerClock).now()} onDone={() => close()} />, {
    heights: [0.4, 0.55, 0.85],
    start: 1,
  })
}

interface Props {
  entry: CashTransaction
  /**
   * Stands in for a missing `transactionDate`, so such an entry shows the server's present time.
   */
  now: Date
  onDone: () => void
}

function EntryDetails({ entry, now, onDone }: Props) {
  const { transactionType, amount, counterpartyName, transactionDate, previousBalance, newBalance, description } = entry
  // The direction comes from here and not from the sign of `amount`, which is stripped below: -500
  // on an entry that isn't a credit reads as one minus before 500, not two. The colours and the
  // words for sender and receiver hang on the same flag, so they can't disagree.
  const isIn = isCredit(entry)
  const [ink, fill] = isIn
    ? (['var(--good)', 'var(--good-fill)'] as const)
    : (['var(--bad)', 'var(--bad-fill)'] as const)
  return (
    <div className={shared.stack12}>
      <SheetHead title={typeLabel(transactionType)} />
      <p className={styles.figure} data-in={isIn} data-testid="entry-amount">
        {(isIn ? '+' : '-') + formatRupees(Math.abs(amount))}
      </p>
      <p className={styles.centred}>
        <Tag shape="pill" label={isIn ? 'Money Received' : 'Money Sent'} ink={inkOf(ink)} fill={fill} />
      </p>
      <div>
        <KeyValue line label={isIn ? 'Received From' : 'Sent To'} value={counterpartyName || 'N/A'} />
        <KeyValue line label="Type" value={typeLabel(transactionType)} />
        <KeyValue line label="Date & Time" value={formatDate(transactionDate ?? now, 'MMM dd, yyyy • hh:mm a')} />
        <KeyValue
          line
          label="Balance Change"
          value={`${formatRupees(previousBalance)} → ${formatRupees(newBalance)}`}
        />
        {description && <KeyValue line label="Description" value={description} />}
      </div>
      <CustomButton label="Done" onTap={onDone} />
    </div>
  )
}
