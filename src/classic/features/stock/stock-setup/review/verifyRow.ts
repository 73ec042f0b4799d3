/*
 * Has a photo of one face of a bottle read, and lets the answer change a review row. Between the
 * photo, the request and a possible question, the session may change or the review be locked, so
 * these are checked again after the waits. What was read goes into the row in one step, and a
 * message then tells which of name and price was taken.
 */
import { runInAction } from 'mobx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'
import { verifyRowPhoto } from '#data/stock/stock-setup/verifyRowPhoto.ts'
import { pickLabelPhoto } from '#kit/photos/pickLabelPhoto.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { stockSetupTexts } from '../texts/index.ts'
import type { ReviewState } from './ReviewState.ts'

/** Below it the name on a label may be another one. */
const SURE = 0.7

async function isAnother(app: App, name: string, label: string): Promise<boolean> {
  const t = app.get(Bhasha).of(stockSetupTexts)
  const question = { title: t.isSameBottle, text: t.labelSays(label, name), yes: t.sameBottle, no: t.otherBottle }
  const isSame = await confirm({ ...question, yesTestId: 'ai-stock-same-bottle', noTestId: 'ai-stock-other-bottle' })
  // Closing the question without an answer isn't a no, so the row then keeps its name.
  return isSame === false
}

/** Lets a photo of the bottle say what the row means: the front its name, the back its price. */
export async function verifyRow(app: App, review: ReviewState, row: ReviewProduct, face: LabelFace): Promise<void> {
  const t = app.get(Bhasha).of(stockSetupTexts)
  if (row.busy.includes(face)) return
  // Remembers who is signed in now, to compare after each wait.
  const isCurrent = app.session.sameAsNow()
  const photo = await pickLabelPhoto(app, face)
  // Asked again, since another photo of the same face may have been started while this one was
  // being chosen.
  if (!photo || row.busy.includes(face) || !isCurrent()) return
  // Busy is kept per face, so the front and the back can be checked at the same time.
  row.setBusy(face, true)
  const { item } = row
  const answer = await verifyRowPhoto(app, {
    rowId: row.key,
    shopId: review.of.shop.id,
    face,
    photo,
    name: item.brandName || row.name,
    size: row.shownSize,
    sessionId: row.read.sessionId,
    rowNumber: item.rowNumber,
    pageNumber: item.pageNumber,
  })
  if (!isCurrent()) return
  row.setBusy(face, false)
  const { data } = answer
  if (!data) return SnackbarHelper.showError(failureText(app.get(Bhasha), answer, t.verificationFailed))
  // What is on its way to the books is no longer his to change.
  if (review.isLocked) return
  const { canonicalName, confidence, extractedMrp, hasAgreed, photoUrl, isKnown } = data
  const name = canonicalName.trim()
  // Case and outer spaces don't count: "OLD FORT " is the same as "Old Fort". A name read with a
  // confidence of 0.65 is left aside, one with exactly 0.7 is not.
  const isOther = Boolean(name) && confidence >= SURE && name.toLowerCase() !== row.name.trim().toLowerCase()
  const { product } = row
  // Looks up which product the row would have under the label's name. If it is the one it has, the
  // row keeps its name without a question. A row without a product takes the label's name unasked,
  // as there is no match to lose.
  const isSame = () => row.edited({ name }).product === product
  // A label says more than a register does. As another bottle it would stand there twice.
  const hasName = isOther && (!product || (!isSame() && (await isAnother(app, row.name, name))))
  // The question may have stood open for long, so both are checked once more before anything is
  // written.
  if (!isCurrent() || review.isLocked) return
  // A price counts from the back alone, and 0 means that none was read.
  const hasMrp = face === 'back' && extractedMrp > 0
  // One action, so that nobody watching the row sees the new photo with the old name or price.
  runInAction(() => {
    row.say({ [face]: photoUrl, ...(face === 'front' && { frontCheck: { hasAgreed, confidence } }) })
    if (hasMrp) row.say({ backMrp: extractedMrp, mrp: extractedMrp, mrpOf: undefined })
    if (hasName) row.nameByPhoto(name)
  })
  const price = formatExactRupees(extractedMrp)
  if (hasName && hasMrp) SnackbarHelper.showSuccess(t.nameAndMrpRead(name, price))
  else if (hasName) SnackbarHelper.showInfo(t.nameRead(name))
  else if (hasMrp) SnackbarHelper.showSuccess(t.mrpRead(price))
  else SnackbarHelper.showSuccess(isKnown ? t.verifiedBefore : app.get(Bhasha).of(stockTexts).verified)
}
