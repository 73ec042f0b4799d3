import { findUnreviewed } from '#classic/data/sales/smart-sale/findUnreviewed.ts'
import { isUnconfirmed } from '#classic/data/sales/smart-sale/SmartSaleDraft.ts'
import { SmartSaleDraftService } from '#classic/data/sales/smart-sale/SmartSaleDraftService.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { showRows } from './readPages.tsx'
import type { StartState } from './StartState.ts'
import { agoText, editsText, sizeAndDay } from './saleWords.ts'
import styles from './smartSale.module.css'

/** One question for each visit: what lies on the phone first, then what the server has read and nobody has seen. */
export async function askToGoOn(app: App, state: StartState): Promise<void> {
  const isAsked = () => state.isShown && !state.work?.hasContent && !state.work?.isReading
  if (!isAsked()) return
  const now = app.platform.clock.now()
  const draft = await app.get(SmartSaleDraftService).latestUnsavedDraft()
  if (!isAsked()) return
  if (draft) {
    const edits = editsText(draft)
    // Without its draft nobody could ask any more whether it is booked, and it would be entered again.
    const maybeBooked = isUnconfirmed(draft.review)
    const answer = await confirm({
      title: 'Resume your sale entry?',
      text: (
        <>
          <p>You have an unsaved Smart Sale entry from {agoText(draft.savedAt, now)}:</p>
          <p className={styles.found} data-testid="smart-sale-found">
            <b>{draft.shopName}</b>
            <span>{sizeAndDay(draft)}</span>
            {edits && <span>{edits}</span>}
          </p>
        </>
      ),
      yes: 'Resume',
      no: maybeBooked ? 'Not now' : 'Discard',
      dangerNo: !maybeBooked,
      mustAnswer: true,
      yesTestId: 'smart-sale-resume',
      noTestId: 'smart-sale-discard',
    })
    if (answer) {
      const work = await state.resume(draft)
      if (work) await showRows(state, work)
    } else if (answer === false && !maybeBooked) {
      await state.discard(draft)
      SnackbarHelper.showSuccess('Draft discarded')
    }
    return
  }
  const found = await findUnreviewed(app)
  if (!found || !isAsked()) return
  const answer = await confirm({
    title: 'Recover lost extraction?',
    text: (
      <>
        <p>
          A Smart Sale extraction completed {agoText(found.completedAt, app.get(ServerClock).now())} never got reviewed.
          The result is on the server — open it to continue?
        </p>
        <p className={styles.found} data-lost data-testid="smart-sale-found">
          <b>{found.shopName || 'shop'}</b>
          <span>{sizeAndDay(found)}</span>
          <span>{found.result.extractedItems.length} items extracted</span>
        </p>
      </>
    ),
    yes: 'Open',
    no: 'Not now',
    mustAnswer: true,
    yesTestId: 'smart-sale-recover',
  })
  if (!answer) return
  const { shopId, shopName, day, category, size, result } = found
  const work = await state.select({ shop: { id: shopId, name: shopName }, day, category, size })
  if (!work) return
  work.take(result)
  await showRows(state, work)
}
