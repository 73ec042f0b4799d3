/*
 * Draws two buttons that open the close of a day and the review of its payment with made-up input,
 * so that both can be looked at without a real group behind them.
 */
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { closeReview, saleFinanceReview } from './doors.ts'

const groupId = '5e0c8a52-3f0b-4b0e-9c43-6d2f3c1a7b10'
const shopId = '0b9d6a77-95e4-4c8e-8d1c-2f6a5b3e4c21'
const manifestId = '7a1f4e3c-2b5d-4f6a-9e8b-1c0d2e3f4a5b'

/** How both pages begin, for a shop that no server knows. */
export default function DayCloseGallery() {
  const userId = useApp().session.getUserId() ?? ''
  // stillCurrent answers true throughout, so the pages are never told that their input is out of
  // date.
  const shared = { groupId, shopId, userId, stillCurrent: () => true }
  // An empty chat: no messages, no days, and no question to be found.
  const chat = {
    messages: () => [],
    older: () => undefined,
    days: () => [],
    mayClose: true,
    findQuestion: async () => undefined,
  }
  const payment = { businessDay: '2026-03-05', manifestId, onContinue: () => {} }
  return (
    <div data-look="v2" style={{ display: 'grid', gap: 12, padding: 12 }}>
      <V2Button label="Close a day's sale" onTap={() => open(closeReview, { ...shared, ...chat })} />
      <V2Button label="Its payment" onTap={() => open(saleFinanceReview, { ...shared, ...payment })} />
    </div>
  )
}
