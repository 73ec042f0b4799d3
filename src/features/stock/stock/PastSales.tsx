/*
 * Leads from the stock tab to a shop's sales of past days. The hook starts from the range kept in
 * V2BikriYaad, turns it into a label and offers two ways on: ask for other days, or open the sheet
 * for the present ones. The strip below uses both ways, the head of the stock tab only the first.
 */
import { useState } from 'react'
import { ServerClock } from '#core/server/ServerClock.ts'
import { fixedDays, type V2BikriRange, windowQuery } from '#data/sales/periods/V2BikriRange.ts'
import { V2BikriYaad } from '#data/sales/periods/V2BikriYaad.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { salesHistorySheet } from '#features/sales/sales-history/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { HistoryIcon } from '#kit/icons.ts'
import { choosePeriod } from '#kit/sales-period/choosePeriod.ts'
import { usePeriodLabel } from '#kit/sales-period/periodLabel.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import type { StockProps } from './screens.ts'
import styles from './stock.module.css'
import { stockTabTexts } from './texts/index.ts'

type Shop = StockProps['shop']

/** The shop's sales of the days that were chosen last, or of others. */
export function usePastSales({ id, name }: Shop) {
  const app = useApp()
  const labelOf = usePeriodLabel()
  const memory = app.get(V2BikriYaad)
  const [range, setRange] = useState(memory.range)
  const show = (range: V2BikriRange) => {
    // One reading of the clock serves the dates and the query window, so that the two can't fall
    // on different sides of midnight.
    const now = app.get(ServerClock).now()
    const [label, dates] = [labelOf(range), labelOf(fixedDays(range, now))]
    return open(salesHistorySheet, { shopId: id, shopName: name, label, dates, window: windowQuery(range, now) })
  }
  const choose = async () => {
    // The chooser starts from the memory, not from this hook's state: another place may have
    // remembered a newer range since the first render.
    const chosen = await choosePeriod(app, memory.range)
    // Without a choice the memory and the label stay, and no sheet opens.
    if (!chosen) return
    memory.remember(chosen)
    setRange(chosen)
    // Takes the chosen range as an argument, because the state in this closure is still the old
    // one until the next render.
    await show(chosen)
  }
  return { label: labelOf(range), choose, show: () => show(range) }
}

/** For a shop without stock, which has no icon for it. */
export function PastSales({ shop }: { shop: Shop }) {
  const { pastSales } = useTexts(salesTexts)
  const { dotPair } = useTexts(workTexts)
  const { see } = useTexts(stockTabTexts)
  const { label, choose, show } = usePastSales(shop)
  return (
    <div className={styles.strip}>
      <Tap className={styles.period} testId="v2-stock-bikri" onTap={choose}>
        <HistoryIcon width={22} />
        <span>{dotPair(pastSales, label)}</span>
      </Tap>
      <Tap className={styles.see} testId="v2-stock-bikri-dekho" onTap={show}>
        {see}
      </Tap>
    </div>
  )
}
