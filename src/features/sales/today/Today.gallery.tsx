/*
 * Shows the total card and three shop rows with fixed figures, without asking a server. The total
 * takes the plain rows, while each AajRow needs its row inside a Load.
 */
import { useState } from 'react'
import { Load } from '#core/async/Load.ts'
import type { AajKiPankti } from '#data/sales/periods/AajKiPankti.ts'
import { useApp } from '#l10n/useApp.ts'
import { AajRow } from './AajRow.tsx'
import { AajTotals } from './AajTotals.tsx'
import styles from './today.module.css'

const sold = (approved: number, pending: number, count: number): AajKiPankti => {
  return { approved, pending, count, incomplete: false }
}
/**
 * Long sums with paise, a shop with nothing pending and a shop with nothing at all.
 */
const rows = [sold(22_36_234.5, 18_73_937.85, 31), sold(4500, 0, 1), sold(0, 0, 0)]

/** A month of some shops, one of which sells much. */
export default function TodayGallery() {
  const app = useApp()
  // Made in the initializer, so that drawing again keeps the same Loads.
  const [loads] = useState(() =>
    rows.map((row) => {
      const load = new Load<AajKiPankti>(app, async () => row)
      // Gives the Load its value up front, so the row needn't begin with dots.
      load.take(row)
      return load
    }),
  )
  return (
    <div className={styles.tab} data-look="v2">
      <AajTotals rows={rows} />
      <ul className={styles.shops}>
        {loads.map((row, at) => (
          <AajRow
            // biome-ignore lint/suspicious/noArrayIndexKey: they never move
            key={at}
            shop={{ id: `${at}`, name: 'Balaji Wines Main Road' }}
            row={row}
            onTap={() => {}}
            onRetry={() => {}}
          />
        ))}
      </ul>
    </div>
  )
}
