import type { SmartSaleIssue } from '#classic/data/sales/smart-sale/SmartSaleResult.ts'
import { confirm } from '#kit/stack/confirm.tsx'

/** true: the user has seen what the server finds odd, and wants the sale submitted. */
export const askReviewed = async (issues: readonly SmartSaleIssue[]): Promise<boolean> =>
  (await confirm({
    title: 'Please review before submitting',
    text: (
      <div style={{ maxHeight: '40vh', overflowY: 'auto' }}>
        <p>These need your check (the sale will still submit):</p>
        {issues.map(({ message }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two may say the same
          <p key={at}>• {message}</p>
        ))}
      </div>
    ),
    yes: "I've reviewed — submit",
    yesTestId: 'summary-reviewed',
    no: 'Go back & fix',
  })) === true
