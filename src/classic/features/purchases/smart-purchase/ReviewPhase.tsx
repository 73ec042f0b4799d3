/*
 * Puts the review of the read rows and their booking on one page. Both work on the same `state`:
 * the review is created first, then handed to the booking, which also gets the way to close the
 * screen. The rows lie inside a fieldset that `state.isLocked` disables, while the submit bar
 * stays outside it.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { useApp } from '#l10n/useApp.ts'
import { Booking } from './booking/Booking.ts'
import styles from './booking/booking.module.css'
import { bookingScreens } from './booking/bookingScreens.ts'
import { chooseVendor } from './booking/createVendor.tsx'
import { SubmitBar } from './booking/SubmitBar.tsx'
import { VendorBanner } from './booking/VendorBanner.tsx'
import type { PurchaseEntryState } from './PurchaseEntryState.ts'
import { PurchaseReview } from './review/PurchaseReview.ts'
import { ReviewBody } from './review/ReviewBody.tsx'
import type { PurchaseEnd } from './screens.ts'

interface Props {
  state: PurchaseEntryState
  /** The page's bar. */
  top: ReactNode
  close: (end?: PurchaseEnd) => void
}

/** The rows that were read, to be checked and booked. */
export const ReviewPhase = observer(function ReviewPhase({ state, top, close }: Props) {
  const app = useApp()
  // The initializer runs once per mount, so redraws keep the same review. A different `state` prop
  // would need a remount.
  const [review] = useState(() => new PurchaseReview(app, state))
  const [booking] = useState(() => new Booking({ app, state, review, close, screens: bookingScreens(app, review) }))
  // The bar must stay outside the fieldset: a locked purchase can still be sent again from there.
  return (
    <Page
      work={state.work}
      ownScroll
      top={top}
      bottom={<SubmitBar state={state} booking={booking} />}
      testId="ai-purchase"
    >
      <fieldset className={styles.locked} disabled={state.isLocked}>
        <ReviewBody
          review={review}
          vendorCard={<VendorBanner state={state} />}
          chooseVendor={() => chooseVendor(app, state)}
        />
      </fieldset>
    </Page>
  )
})
