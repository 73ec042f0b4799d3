/*
 * Connects the booking with the screens it needs, so that the booking logic can ask and tell
 * without importing any dialog. bookingScreens binds the app and the review once, and the
 * functions it returns take only what changes from call to call. Those that ask pass the promise
 * of their dialog through to the booking.
 */
import { purchaseByHandScreen } from '#classic/features/purchases/purchase-by-hand/screens.ts'
import { stockPurchaseHistoryScreen } from '#classic/features/purchases/purchase-history/screens.ts'
import type { App } from '#core/App.ts'
import { open } from '#kit/stack/open.tsx'
import { editRow } from '../review/edit/editRow.tsx'
import { attachProductPhoto } from '../review/flags/attachProductPhoto.ts'
import type { PurchaseReview } from '../review/PurchaseReview.ts'
import { showBlockedRows } from './BlockedSheet.tsx'
import type { BookingScreens } from './Booking.ts'
import { showKharidInkaar } from './KharidInkaarDialog.tsx'
import { askProductPhotos } from './ProductPhotosSheet.tsx'
import { askGate } from './SubmitGate.tsx'
import { tellSkippedRows } from './tellSkippedRows.tsx'

export const bookingScreens = (app: App, review: PurchaseReview): BookingScreens => ({
  askGate: (gate, onReconcile) => askGate(app, gate, onReconcile),
  askPhotos: (products) =>
    askProductPhotos({
      products,
      // Hands over only the id, the name and the face; the flags for missing photos stay behind.
      // The boolean that comes back decides whether the sheet marks the face as done.
      attach: ({ productId, name }, face) => attachProductPhoto(app, review, { productId, name, face }),
    }),
  showBlocked: showBlockedRows,
  edit: (row) => editRow(app, review, row),
  showInkaar: (inkaar, billNumber) => showKharidInkaar({ inkaar, billNumber }),
  tellSkipped: (saved) => tellSkippedRows(app, saved),
  showHistory: (shopId) => open(stockPurchaseHistoryScreen, { shopId }),
  enterByHand: (bill) => open(purchaseByHandScreen, bill),
})
