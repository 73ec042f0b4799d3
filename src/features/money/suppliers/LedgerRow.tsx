/*
 * Turns one ledger entry into a row: its kind as title, the known details below and the signed
 * amount at the side. Sign and colour both follow raisesDue, while the title is looked up from the
 * type.
 */
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { raisesDue, type VendorTransaction } from '#data/money/suppliers/VendorTransaction.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { useMethodLabel } from './useMethodLabel.ts'

/** One purchase or payment. */
export function LedgerRow({ entry }: { entry: VendorTransaction }) {
  const t = useTexts(supplierTexts)
  const dates = useTexts(dateTexts)
  const { itemCount } = useTexts(workTexts)
  // The day is labelled against the server's today, so a wrong phone clock doesn't shift it.
  const clock = useApp().get(ServerClock)
  const methodLabel = useMethodLabel()
  const { type, amount, day, items, paymentMethod = '', shopName = '' } = entry
  const isMore = raisesDue(entry)
  const kinds: Readonly<Record<string, string>> = { purchase: t.purchase, payment: t.payment }
  // Details that are missing become false or empty and are filtered out before joining, so no
  // stray dot remains. The type is trimmed and lowercased too: " Purchase " finds purchase, and an
  // unlisted type falls back to the general word.
  const details = [
    formatDayLabel(dates, day, clock.today),
    items.length > 0 && itemCount(items.length),
    paymentMethod.trim() && methodLabel(paymentMethod),
    shopName.trim(),
  ]
  return (
    <Row
      line
      title={kinds[type.trim().toLowerCase()] ?? t.entry}
      sub={details.filter(Boolean).join(' · ')}
      side={
        <Amount
          text={(isMore ? '+' : '−') + formatPaiseRupees(amount)}
          tone={isMore ? 'var(--warn)' : 'var(--accent)'}
        />
      }
    />
  )
}
