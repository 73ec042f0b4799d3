/*
 * Lets the night form be tried by hand. Two buttons open the real page for yesterday or the day
 * before, in the sales group of the first shop; with nobody signed in, a UPI section is shown with
 * a state of its own.
 */
import { useState } from 'react'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { findSalesGroup } from '#data/money/day-reports/salesGroupOf.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { nightReview } from './doors.ts'
import { NightEntries } from './NightEntries.tsx'
import { NightSection } from './NightReviewState.ts'

/** With a server, `gallery.html?phone#NightForm` after signing in to the app: a night of the first shop. */
export default function NightFormGallery() {
  const app = useApp()
  // Kept across redraws, so typed rows stay. A NightSection needs neither app nor server.
  const [section] = useState(() => new NightSection())
  const show = async (daysAgo: number) => {
    const shops = app.get(ShopSelectionProvider)
    await shops.ensureLoaded()
    const shopId = shops.shops[0]?.id ?? ''
    const group = await findSalesGroup(app.get(ChatApi), shopId)
    const groupId = typeof group === 'object' ? group.id : ''
    // Counted back from the current business day: 1 gives the day before it.
    const businessDay = addDays(businessToday(app.platform.clock.now()), -daysAgo)
    // Nothing in the gallery withdraws the page, so both questions get a yes; closing it still
    // ends its isActive().
    const isTrue = () => true
    await open(nightReview, {
      scope: { groupId, shopId, userId: app.session.getUserId() ?? '', businessDay },
      stillCurrent: isTrue,
      isEnabled: isTrue,
      onRecorded: ({ closingRecordId }) => snack(closingRecordId),
    })
  }
  return (
    <div data-look="v2" style={{ display: 'grid', gap: 12, padding: 12 }}>
      <V2Button label="Last night" testId="night-1" onTap={() => show(1)} />
      <V2Button label="The night before" testId="night-2" onTap={() => show(2)} />
      {/* Without a server the page has no form to show. */}
      {!app.session.getUserId() && (
        <NightEntries name="upi" title="UPI entries" none="No UPI received" section={section} />
      )}
    </div>
  )
}
