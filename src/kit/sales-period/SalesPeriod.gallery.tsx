import { useState } from 'react'
import type { V2BikriRange } from '#data/sales/periods/V2BikriRange.ts'
import { V2BikriExplorer } from './V2BikriExplorer.tsx'

/** The period of sales, with and without the row of chips. */
export default function SalesPeriodGallery() {
  const [range, setRange] = useState<V2BikriRange>({ kind: 'kal' })
  return (
    <div data-look="v2" style={{ display: 'grid', gap: 24 }}>
      <V2BikriExplorer range={range} onChange={setRange} hasChips />
      <V2BikriExplorer range={{ kind: 'sab' }} onChange={setRange} title="UPI" />
    </div>
  )
}
