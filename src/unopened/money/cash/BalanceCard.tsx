/*
 * Shows the user's own balance in a card, with a sign in place of the amount while there is none:
 * dots while it loads, a dash once that has failed. A balance of 0 is an amount and is printed.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { Load } from '#core/async/Load.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { useAge } from '#kit/layout/LoadView.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'

/** Nobody holds nothing because he could not be asked about. */
export const amountIn = ({ value, hasFailed }: Pick<Load<number>, 'value' | 'hasFailed'>): string =>
  value === undefined ? (hasFailed ? '—' : '…') : formatRupees(value)

/** All that the user holds. */
export const BalanceCard = observer(function BalanceCard({ label, children }: { label: string; children?: ReactNode }) {
  const balance = useCashList((lists) => lists.balance())
  // The age appears only after a failed load, when the amount shown may be an older one.
  const age = useAge(balance.hasFailed ? balance.readAt : undefined)
  return (
    <TotalCard label={label} amount={amountIn(balance)} testId="cash-balance">
      {age && <small>{age}</small>}
      {children}
    </TotalCard>
  )
})
