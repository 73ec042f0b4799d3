/*
 * Offers one button per flow, each opening the feedback sheet with a fixed subtitle, so all three
 * variants can be looked at without running a flow.
 */
import { Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { aiFeedbackSheet } from './screens.ts'

const flows = ['stock_setup', 'daily_sales', 'purchase_entry'] as const

export default function AIFeedback() {
  return (
    <main style={{ display: 'grid', gap: 10, padding: 16 }}>
      {flows.map((flowType) => (
        <Button
          key={flowType}
          label={flowType}
          testId={flowType}
          onTap={() => open(aiFeedbackSheet, { flowType, subtitle: 'Balaji Wines Main Road · 42' })}
        />
      ))}
    </main>
  )
}
