/*
 * Turns one sale record into a card: status as title and accent, the sending time as subtitle,
 * then the sale, the goods and the payments. Where nobody has said how it was paid, one sentence
 * takes the place of the payment figures, so that unknown doesn't read as zero. What the caller
 * passes as `children` comes last in either case.
 */
import type { ReactNode } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { formatClock24h } from '#core/time/clockText.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { goodsCount } from '#data/sales/sales/dayTotals.ts'
import { isPaymentUnsaid } from '#data/sales/sales/paymentOf.ts'
import { statusLook } from '#kit/theme/statusLook.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { OtherPayments } from './OtherPayments.tsx'
import { saleCardTexts } from './texts/index.ts'
import styles from './V2BotCard.module.css'
import { AmountTiles, V2BotCard } from './V2BotCard.tsx'

interface Props {
  record: DailySalesRecord
  /** What can be done with the sheet, below its figures. */
  children?: ReactNode
}

/** One sale sheet: how it stands, and what it comes to. */
export function V2ParchaCard({ record, children }: Props) {
  const t = useTexts(saleCardTexts)
  const { cash } = useTexts(commonTexts)
  const { itemsAndBottles } = useTexts(workTexts)
  const dates = useTexts(dateTexts)
  const { id, createdAt, recordDate, totalSales, totalCash, totalCard, totalUpi, totalCredit } = record
  const { label: status, ink } = statusLook('v2', record.status)
  // Looked up by the label from `statusLook`, which is not shown itself. A label that isn't listed
  // gets the plain sheet title.
  const names: Readonly<Record<string, string>> = {
    approved: t.approvedSheet,
    pending: t.pendingSheet,
    rejected: t.rejectedSheet,
    draft: t.draftSheet,
  }
  const goods = goodsCount(record)
  // A shop closes after midnight: by its hour alone, the sheet would pass for one of the next day.
  const writtenOn = createdAt && phoneToday(createdAt)
  // The day is left out when the sheet was written on the day it is for: 14 January at 22:15 gives
  // "22:15", but 00:40 on the 15th gives "14 January · 00:40". It is worded as seen from the day
  // of writing, not from today. Without `createdAt` the day stands alone.
  const day = writtenOn !== recordDate && formatDayLabel(dates, recordDate, writtenOn ?? recordDate)
  const time = [day, createdAt && formatClock24h(createdAt)].filter(Boolean).join(' · ')
  return (
    <V2BotCard title={names[status] ?? t.saleSheet} accent={ink} subtitle={time} testId={`v2-parcha-${id}`}>
      <p className={styles.line}>
        {t.sale}
        <strong data-testid={`v2-parcha-rakam-${id}`}>{formatPaiseRupees(totalSales)}</strong>
      </p>
      {goods && (
        <p className={styles.small} data-testid={`v2-parcha-maal-${id}`}>
          {itemsAndBottles(goods.lines, goods.bottles)}
        </p>
      )}
      {isPaymentUnsaid(record) ? (
        <p className={styles.small}>{t.paymentUnsaid}</p>
      ) : (
        <>
          <AmountTiles
            tiles={[
              { label: cash, value: formatPaiseRupees(totalCash) },
              { label: t.upi, value: formatPaiseRupees(totalUpi) },
            ]}
          />
          <OtherPayments card={totalCard} credit={totalCredit} />
        </>
      )}
      {children}
    </V2BotCard>
  )
}
