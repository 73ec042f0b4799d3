/*
 * Puts the sheets of one day into a single card: the total, the number of sheets, the categories,
 * how it was paid and what still waits for approval. The sums come ready in `totals`, while the
 * payments and the number of pending sheets are worked out from `records`, so both must be of the
 * same day. The headline adds approved and pending sales; the amber line tells how much of it is
 * pending.
 */
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type DinKaHisaab, paidOn, unsaidOn, type VargLabel } from '#data/sales/sales/dayTotals.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { OtherPayments } from './OtherPayments.tsx'
import { paidText } from './paidText.ts'
import { saleCardTexts } from './texts/index.ts'
import styles from './V2BotCard.module.css'
import { AmountTiles, V2BotCard } from './V2BotCard.tsx'

/** What a shop has sold on one day. */
export function V2DinJodCard({ hisaab }: { hisaab: DinKaHisaab }) {
  const t = useTexts(saleCardTexts)
  const { cash: cashLabel } = useTexts(commonTexts)
  const dates = useTexts(dateTexts)
  const { day, records, totals } = hisaab
  const { cash, card, upi, credit } = paidOn(hisaab.records)
  // With 8491 unsaid, cash of 0 shows as "—" and UPI of 500 as ₹500, as `paidText` has it. With
  // nothing unsaid, a zero is shown as an amount.
  const unsaid = unsaidOn(records)
  const pendingCount = hisaab.records.filter(({ status }) => status === 'pending').length
  // The keys are labels in the data and stay Hindi in every language; only the values are
  // translated. A label added to `VargLabel` won't compile until it has a name here.
  const names: Readonly<Record<VargLabel, string>> = {
    बीयर: t.beerGoods,
    अंग्रेज़ी: t.englishGoods,
    देशी: t.countryGoods,
    बाक़ी: t.otherGoods,
  }
  const categories = totals.byCategory.map(({ label, amount, qty }) =>
    t.category(names[label], formatPaiseRupees(amount), qty),
  )
  // `useApp` is called within the subtitle and is a hook, so no early return may come before this.
  return (
    <V2BotCard
      title={t.dayTotal}
      subtitle={formatDayLabel(dates, day, useApp().get(ServerClock).today)}
      testId={`v2-din-jod-${day}`}
    >
      <p className={styles.line}>
        {t.total}
        <strong data-testid={`v2-din-kul-${day}`}>{formatPaiseRupees(totals.approved + totals.pending)}</strong>
      </p>
      <p className={styles.small} data-testid={`v2-din-parche-${day}`}>
        {t.saleSheets(records.length)}
      </p>
      {categories.length > 0 && (
        <p className={styles.small} data-testid={`v2-din-varg-${day}`}>
          {categories.join(' · ')}
        </p>
      )}
      <AmountTiles
        tiles={[
          { label: cashLabel, value: paidText(cash, unsaid), testId: `v2-din-nakad-${day}` },
          { label: t.upi, value: paidText(upi, unsaid), testId: `v2-din-upi-${day}` },
          { label: t.bottles, value: String(totals.totalQty ?? '—'), testId: `v2-din-botlein-${day}` },
        ]}
      />
      <OtherPayments card={card} credit={credit} unsaid={unsaid} />
      {totals.pending > 0 && (
        <p className={styles.amber} data-testid={`v2-din-baki-${day}`}>
          {t.awaitingApproval(pendingCount, formatPaiseRupees(totals.pending))}
        </p>
      )}
    </V2BotCard>
  )
}
