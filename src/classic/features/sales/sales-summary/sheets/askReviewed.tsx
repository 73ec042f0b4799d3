import type { App } from '#core/App.ts'
import type { SmartSaleIssue } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { salesSummaryTexts } from '../texts/index.ts'

/** true: the user has seen what the server finds odd, and wants the sale submitted. */
export async function askReviewed(app: App, issues: readonly SmartSaleIssue[]): Promise<boolean> {
  const t = app.get(Bhasha).of(salesSummaryTexts)
  const answer = await confirm({
    title: t.pleaseReview,
    text: (
      <div style={{ maxHeight: '40vh', overflowY: 'auto' }}>
        <p>{t.needYourCheck}</p>
        {issues.map(({ message }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two may say the same
          <p key={at}>• {message}</p>
        ))}
      </div>
    ),
    yes: t.reviewed,
    yesTestId: 'summary-reviewed',
    no: t.goBackAndFix,
  })
  return answer === true
}
