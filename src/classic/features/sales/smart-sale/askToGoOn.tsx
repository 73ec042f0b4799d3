/*
 * Offers to go on with a sale that was left behind. The newest unsaved draft on the phone comes
 * first, and whatever the answer to it, the server's readings are not looked up in this visit.
 * Only without such a draft is an unseen result searched for. Both ways put the sale into `state`
 * before `showRows` opens it, and both give up if the state has moved on.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { findUnreviewed } from '#data/sales/smart-sale/findUnreviewed.ts'
import { isUnconfirmed } from '#data/sales/smart-sale/SmartSaleDraft.ts'
import { SmartSaleDraftService } from '#data/sales/smart-sale/SmartSaleDraftService.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import { showRows } from './readPages.tsx'
import type { StartState } from './StartState.ts'
import { editsText, sizeAndDay } from './saleWords.ts'
import styles from './smartSale.module.css'
import { smartSaleTexts } from './texts/index.ts'

/** One question for each visit: what lies on the phone first, then what the server has read and nobody has seen. */
export async function askToGoOn(app: App, state: StartState): Promise<void> {
  // Checked again after each search, because meanwhile the user may have left, begun a reading or
  // opened a sale with content, and a question would then interrupt.
  const isAsked = () => state.isShown && !state.work?.hasContent && !state.work?.isReading
  if (!isAsked()) return
  // Serves for the draft's age. The age of a server result is counted by `ServerClock`, so a wrong
  // phone clock does not falsify it.
  const now = app.platform.clock.now()
  const { texts } = app.get(Bhasha)
  const t = texts.of(smartSaleTexts)
  const { justNowWithinSentence: justNow } = texts.of(olderTexts)
  const ageOf = (since: Date, now: Date) => datesOf(app).age(since, 'short', { now, justNow, older: 'weeks' })
  const latest = await app.get(SmartSaleDraftService).latestUnsavedDraft()
  // Pages that are in view need no question.
  const draft = latest && !state.work?.liesUnder(latest.key) ? latest : undefined
  if (!isAsked()) return
  if (draft) {
    // A draft that was read tells of its edits; one with only photos tells the number of its
    // pages.
    const edits = draft.resultJson ? editsText(t, draft) : t.pages(draft.photoPaths.length)
    // Without its draft nobody could ask any more whether it is booked, and it would be entered again.
    const maybeBooked = isUnconfirmed(draft.review)
    const answer = await confirm({
      title: t.askResume,
      text: (
        <>
          <p>{t.unsavedFrom(ageOf(draft.savedAt, now))}</p>
          <p className={styles.found} data-testid="smart-sale-found">
            <b>{draft.shopName}</b>
            <span>{sizeAndDay(app, draft)}</span>
            {edits && <span>{edits}</span>}
          </p>
        </>
      ),
      yes: t.resume,
      no: maybeBooked ? t.notNow : texts.of(olderTexts).discard,
      dangerNo: !maybeBooked,
      mustAnswer: true,
      yesTestId: 'smart-sale-resume',
      noTestId: 'smart-sale-discard',
    })
    // Yes opens the draft. Only an explicit `false` discards it, and not if it may be booked
    // already: there the same button merely says "not now". A question that ends without an answer
    // changes nothing.
    if (answer) {
      const work = await state.resume(draft)
      if (work) await showRows(state, work)
    } else if (answer === false && !maybeBooked) {
      await state.discard(draft)
      SnackbarHelper.showSuccess(t.draftDiscarded)
    }
    return
  }
  const found = await findUnreviewed(app)
  if (!found || !isAsked()) return
  const answer = await confirm({
    title: t.askRecover,
    text: (
      <>
        <p>{t.neverReviewed(ageOf(found.completedAt, app.get(ServerClock).now()))}</p>
        <p className={styles.found} data-lost data-testid="smart-sale-found">
          <b>{found.shopName || texts.of(commonTexts).shop}</b>
          <span>{sizeAndDay(app, found)}</span>
          <span>{t.itemsExtracted(found.result.extractedItems.length)}</span>
        </p>
      </>
    ),
    yes: texts.of(commonTexts).open,
    no: t.notNow,
    mustAnswer: true,
    yesTestId: 'smart-sale-recover',
  })
  if (!answer) return
  const { shopId, shopName, day, category, size, result } = found
  // The sale is opened for the shop, day, kind and size of the reading, not for those on the
  // screen, because `take` puts the result into whichever work it is called on.
  const work = await state.select({ shop: { id: shopId, name: shopName }, day, category, size })
  if (!work) return
  work.take(result)
  await showRows(state, work)
}
