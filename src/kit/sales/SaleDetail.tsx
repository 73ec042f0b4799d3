/*
 * Draws one sold line from its record and its item: the record gives the day and the status, the
 * item the name, the quantity and the amount. An empty product name falls back to `brandLabel`,
 * and the rate comes from `exactRate` rather than from a field read here.
 */
import { memo } from 'react'
import { formatSignedRupees as rupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { exactRate } from '#data/sales/sale-entry/enteredItems.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { brandLabel, type V2SaleLine } from '#data/sales/sales/V2SaleLine.ts'
import { useStatusLook } from '#kit/theme/statusLook.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import shared from '../theme/shared.module.css'
import styles from './SaleDetail.module.css'

/**
 * One sold line: of which day, what, how many and for how much. `memo`: a long list calls all rows in view anew with each
 * picture while it is scrolled.
 */
export const SaleDetail = memo(function SaleDetail({ line }: { line: V2SaleLine }) {
  // `memo` compares `line` by identity: a list that builds new line objects with each drawing
  // would draw all its rows again.
  const { record, item } = line
  const t = useTexts(salesTexts)
  const dates = useTexts(dateTexts)
  const { label, ink } = useStatusLook('v2', record.status)
  // The day is named as seen from the server's clock, not the phone's.
  const today = useApp().get(ServerClock).today
  return (
    <section className={styles.detail}>
      <p className={styles.top}>
        <span>{formatDayLabel(dates, record.recordDate, today)}</span>
        <span style={{ color: ink }}>{label}</span>
      </p>
      <p className={styles.title}>{item.productName || brandLabel(line)}</p>
      <p className={styles.figures}>
        <span>{`${t.quantity}: ${item.quantity}`}</span>
        <span className={shared.soft}>{`${t.rate}: ${rupees(exactRate(item))}`}</span>
        <strong>{rupees(item.totalAmount)}</strong>
      </p>
    </section>
  )
})
