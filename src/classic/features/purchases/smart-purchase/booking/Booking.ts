import { runInAction } from 'mobx'
import type { ByHandInput } from '#classic/features/purchases/purchase-by-hand/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { AlreadyWritten } from '#core/pending/AlreadyWritten.ts'
import { NOT_SAID, SAME_ENTRY } from '#core/pending/SureSave.ts'
import { thrownText } from '#core/text/thrownText.ts'
import { billsAround } from '#data/stock/purchases/billsAround.ts'
import { StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'
import type {
  ApplyOutcome,
  ImageRequiredProduct,
  KharidInkaar,
  SmartPurchaseApplyResponse,
  SmartPurchaseRejectedRow,
} from '#data/stock/smart-purchase/applyOutcome.ts'
import {
  applyRequest,
  eligibleRows,
  invoiceNumberOf,
  vendorIdOf,
  vendorNameOf,
} from '#data/stock/smart-purchase/applyRequest.ts'
import { FIRST_ADDED_NUMBER, footOf } from '#data/stock/smart-purchase/billFoot.ts'
import { handOver } from '#data/stock/smart-purchase/handOver.ts'
import { printedDay } from '#data/stock/smart-purchase/printedDay.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { SmartPurchaseService } from '#data/stock/smart-purchase/SmartPurchaseService.ts'
import { billReadingTexts } from '#data/stock/smart-purchase/texts/index.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { PurchaseEntryState } from '../PurchaseEntryState.ts'
import { photoOf } from '../review/flags/attachProductPhoto.ts'
import type { PurchaseReview } from '../review/PurchaseReview.ts'
import type { PurchaseEnd } from '../screens.ts'
import { type Gate, gateOf } from './gate.ts'
import { bookingTexts } from './texts/index.ts'

export interface KharidInkaarJawab {
  readonly openList: boolean
  readonly newBillNumber?: string
}

/** A row that the server has refused, beside the one that was sent. */
export interface BlockedRow {
  readonly rejected: SmartPurchaseRejectedRow
  /** undefined when it can't be said for sure which one is meant. */
  readonly row: SmartPurchaseItem | undefined
  /** As the row's card shows it, "+" for one that was added; the server's positions leave out what wasn't sent. */
  readonly number: string
  /** Of rows with the same product. */
  readonly twins: readonly string[]
}

/** What the user is asked and told around a booking. */
export interface BookingScreens {
  /** `onReconcile`: he has ticked, or unticked, that the bill's sums are off. */
  readonly askGate: (gate: Gate, onReconcile: (isSeen: boolean) => void) => Promise<boolean>
  /** true once all of them have their photos, and he goes on. */
  readonly askPhotos: (products: readonly ImageRequiredProduct[]) => Promise<boolean>
  readonly showBlocked: (
    rows: readonly BlockedRow[],
  ) => Promise<{ readonly row: SmartPurchaseItem; readonly keep: boolean } | undefined>
  readonly edit: (row: SmartPurchaseItem) => Promise<void>
  readonly showInkaar: (inkaar: KharidInkaar, billNumber: string | undefined) => Promise<KharidInkaarJawab | undefined>
  readonly tellSkipped: (saved: SmartPurchaseApplyResponse) => Promise<void>
  /** What a shop has bought. */
  readonly showHistory: (shopId: string) => Promise<unknown>
  readonly enterByHand: (bill: ByHandInput) => Promise<unknown>
}

interface Needs {
  readonly app: App
  readonly state: PurchaseEntryState
  readonly review: PurchaseReview
  readonly screens: BookingScreens
  readonly close: (end?: PurchaseEnd) => void
}

type Next = (() => unknown) | undefined

/**
 * Puts a checked bill into the books, once. Before it leaves, its draft notes that. Until a clear answer comes nothing of
 * it changes, and it can only be sent again: the server recognises it by its job.
 */
export class Booking {
  /** The server no longer knows the bill's job. Only the purchase history tells whether it was booked. */
  isGone = false
  readonly #needs: Needs
  /** One tap opens one gate. */
  #isAsking = false
  /** He has agreed to this very request, and it never left. */
  #agreed: string | undefined
  /** He has agreed to this one though nobody could say whether the bill is there already, and it never left. */
  #unlooked: string | undefined

  constructor(needs: Needs) {
    this.#needs = needs
    makeState(this)
  }

  /** What is still being made for a row would miss in the purchase. */
  get canSubmit(): boolean {
    const { state, review } = this.#needs
    return state.review.isSent || (review.isReady && !review.newProducts.isSaving)
  }

  get #texts() {
    return this.#needs.app.get(Bhasha).of(bookingTexts)
  }

  get mustSeeHistory(): boolean {
    return this.isGone || this.#needs.state.review.unverifiedApply !== undefined
  }

  /** `phirSe`: he has seen what is odd about it before, and has only written another bill number. */
  async submit(phirSe = false): Promise<void> {
    const { state } = this.#needs
    if (this.#isAsking || state.isApplying || this.mustSeeHistory) return
    if (!state.shop) return SnackbarHelper.showError(this.#needs.app.get(Bhasha).of(olderTexts).noShopSelected)
    // Entered by hand there, it has no job by which the server would know it again.
    if (state.isBookedElsewhere) {
      return SnackbarHelper.showError(this.#needs.app.get(Bhasha).of(formTexts).sentElsewhere, 8000)
    }
    const isRepeat = state.review.isSent
    // What goes out again is what he has agreed to. Since then somebody may have typed the bill, because it seemed to fail.
    if (!(await this.#ask(phirSe || this.#isAgain))) return
    let next: Next
    try {
      next = await state.whileApplying(() => this.#book(isRepeat))
    } catch (error) {
      AppLogger.error('A purchase could not be booked', error)
      SnackbarHelper.showError(this.#texts.errorOf(thrownText(error)))
    }
    await next?.()
  }

  get #isAgain(): boolean {
    return this.#needs.state.review.isSent || this.#agreed === JSON.stringify(this.#request())
  }

  get #purchase() {
    const { state, review } = this.#needs
    const { jobId, shop, day, result, bills, gatePasses } = state
    return { jobId, shopId: shop?.id ?? '', day, result, added: review.added, review: state.review, bills, gatePasses }
  }

  #request(): JsonObject {
    return applyRequest(this.#purchase)
  }

  /** First the photos that products lack, then whatever is odd about the bill. */
  async #ask(hasSeen: boolean): Promise<boolean> {
    const { app, state, screens } = this.#needs
    this.#isAsking = true
    try {
      // With its new number it may be another bill that is there.
      if (hasSeen || this.#unlooked === JSON.stringify(this.#request())) return await this.#isAnother()
      const unseen = eligibleRows(this.#purchase).filter((row) => row.needsImage && !row.photoAttached)
      const products = unseen
        .map((row) => ({ ...photoOf(row), missingFront: true, missingBack: false }))
        // A product that the server makes with the purchase can't have a photo before.
        .filter(({ productId }) => productId)
      if (products.length > 0 && !(await screens.askPhotos(products))) return false
      if (!state.isShown) return false
      const gate = gateOf(app.get(Bhasha), this.#purchase)
      const before = state.review.confirmedReconciliations
      const reconcile = (isSeen: boolean) =>
        state.changeReview({ confirmedReconciliations: isSeen ? [...before, ...gate.reconciliations] : before })
      return (await screens.askGate(gate, reconcile)) && state.isShown && (await this.#isAnother())
    } finally {
      this.#isAsking = false
    }
  }

  /** The server knows a bill by its job, or by its number. Typed or counted before, it has no job, and often no number. */
  async #isAnother(): Promise<boolean> {
    const { app, state, close } = this.#needs
    const { shopId, day, result } = this.#purchase
    const bill = {
      ...{ shopId, vendorId: vendorIdOf(this.#purchase), receiptDate: day },
      receiptNumber: invoiceNumberOf(this.#purchase),
      printedDate: printedDay(result?.invoiceDate),
      printedTotal: result && footOf(result)?.total,
      items: eligibleRows(this.#purchase).map((row) => {
        const { resolvedProductId: productId = '', quantity = 0, worth: totalPrice } = rowValues(row)
        return { productId, quantity, totalPrice }
      }),
    }
    const find = () => state.whileApplying(() => billsAround(app, bill, state.review.isSent))
    const refusal = await app.get(AlreadyWritten).whyNot(`bill:${state.jobId}`, find)
    if (!refusal || !state.isShown) return state.isShown
    if (refusal.code === SAME_ENTRY) {
      // For a day it lies among the unfinished ones: he may have been wrong.
      await this.#note(false)
      close('pehle_se')
    } else if (refusal.code !== NOT_SAID) {
      // Booked without that look, a bill that somebody has typed would be owed and stocked twice.
      this.#unlooked = JSON.stringify(this.#request())
      const { notKnownYet, notSavedNoNetwork } = app.get(Bhasha).of(formTexts)
      SnackbarHelper.showError(state.review.isSent ? notKnownYet : notSavedNoNetwork)
    }
    return false
  }

  /** Answers what follows once nothing is locked any more. */
  async #book(isRepeat: boolean): Promise<Next> {
    const { app, state } = this.#needs
    const request = this.#request()
    const sent = eligibleRows(this.#purchase)
    await this.#note(true)
    const outcome = await app.get(SmartPurchaseService).applyPurchase(request, isRepeat)
    if (!state.isShown) return undefined
    this.#agreed = outcome.end === 'error' && !outcome.failure.mayHaveArrived ? JSON.stringify(request) : undefined
    return this.#follow(outcome, { request, sent, isRepeat })
  }

  /** What the phone can't keep is sent all the same: the server has the bill's job. */
  async #note(isSent: boolean): Promise<void> {
    const { state } = this.#needs
    state.changeReview({ isSent })
    await state.saveNow().catch((error) => AppLogger.error('The phone can’t keep that a purchase was sent', error))
  }

  async #follow(
    outcome: ApplyOutcome,
    of: { request: JsonObject; sent: readonly SmartPurchaseItem[]; isRepeat: boolean },
  ): Promise<Next> {
    const { app, state, screens } = this.#needs
    const { notKnownYet } = app.get(Bhasha).of(formTexts)
    if (outcome.end === 'booked') return this.#end(outcome.saved)
    if (outcome.end === 'unconfirmed') return this.#keepUnverified(of.request)
    if (outcome.end === 'refusal') return this.#refuse(outcome.inkaar)
    if (outcome.end === 'unknown') return () => SnackbarHelper.showWarning(notKnownYet)
    if (outcome.end === 'manual' && of.isRepeat) {
      runInAction(() => {
        this.isGone = true
      })
      return undefined
    }
    await this.#note(false)
    if (outcome.end === 'photos') {
      return async () => (await screens.askPhotos(outcome.products)) && state.isShown && this.submit()
    }
    if (outcome.end === 'rows') return () => this.#showBlocked(outcome.rows, of.sent)
    if (outcome.end === 'manual') return this.enterByHand
    const { failure } = outcome
    const failed = failure.statusCode === 422 ? this.#texts.openWarnings : this.#texts.notSaved
    return () => SnackbarHelper.showError(failureText(app.get(Bhasha), failure, failed))
  }

  async #end(saved: SmartPurchaseApplyResponse): Promise<undefined> {
    const { app, screens, close } = this.#needs
    await this.#markSubmitted()
    const { purchaseNumber, itemsCreated, autoCreatedCount, skippedCount } = saved
    if (purchaseNumber) app.get(StockPurchaseProvider).noteEntered(purchaseNumber)
    if (skippedCount > 0) await screens.tellSkipped(saved)
    else {
      const t = this.#texts
      const made = autoCreatedCount > 0 ? ` · ${t.autoCreated(autoCreatedCount)}` : ''
      const items = app.get(Bhasha).of(olderTexts).items(itemsCreated)
      SnackbarHelper.showSuccess(t.saved(purchaseNumber, items) + made)
    }
    close('applied')
  }

  /** One that can't be marked is offered again, and then the server says that it is booked. */
  #markSubmitted(): Promise<void> {
    const { app, state } = this.#needs
    app.get(StockTaazgi).raise()
    return state.markSubmitted().catch((error) => AppLogger.error('A booked bill stays among the drafts', error))
  }

  async #keepUnverified({ invoice_date }: JsonObject): Promise<undefined> {
    const { state } = this.#needs
    const { id: shopId, name: shopName } = state.shop!
    const date = typeof invoice_date === 'string' ? invoice_date : state.day
    state.changeReview({ unverifiedApply: { shopId, shopName, date } })
    // When the phone can't keep it, the bar says so.
    await state.saveNow().catch(() => {})
  }

  async #refuse(inkaar: KharidInkaar): Promise<Next> {
    const { state, screens } = this.#needs
    const { kism } = inkaar
    if (kism === 'numberPehle' || kism === 'anjaan') await this.#note(false)
    const answer = await screens.showInkaar(inkaar, invoiceNumberOf(this.#purchase))
    if (!state.isShown || kism === 'anjaan') return undefined
    if (kism === 'numberPehle') {
      if (!answer?.newBillNumber) return undefined
      state.changeReview({ billNumber: answer.newBillNumber })
      return () => this.submit(true)
    }
    if (kism === 'chadhChuka') await this.#markSubmitted()
    // The server is still at it, and may fail: the draft stays as it was sent.
    if (kism === 'chadhRaha') await this.#note(true)
    if (kism === 'dukaanAlag') {
      await state.discard().catch((error) => AppLogger.error('A bill of another shop stays among the drafts', error))
    }
    return () => this.#leave(answer?.openList === true)
  }

  #leave(toHistory: boolean) {
    const { state, screens, close } = this.#needs
    close('pehle_se')
    if (toHistory && state.shop) void screens.showHistory(state.shop.id)
  }

  /** A position counts only the rows that were sent, and may be another server's idea of them. */
  async #showBlocked(rejected: readonly SmartPurchaseRejectedRow[], sent: readonly SmartPurchaseItem[]) {
    const { state, review, screens } = this.#needs
    const numberOf = (position: number) => {
      const row = sent[position - 1]
      const isAdded = row && (row.rowNumber >= FIRST_ADDED_NUMBER || review.added.includes(row))
      return isAdded ? '+' : `${row?.rowNumber || position}`
    }
    const rows = rejected.map((one) => {
      const row = sent[one.position - 1]
      const isSame = row && (rowValues(row).resolvedProductId || '') === (one.productId ?? '')
      const twins = one.duplicatePartnerPositions.map(numberOf)
      return { rejected: one, row: isSame ? row : undefined, number: numberOf(one.position), twins }
    })
    const answer = await screens.showBlocked(rows)
    if (!answer || !state.isShown) return
    const { row, keep } = answer
    if (!keep) return screens.edit(row)
    const warnings = rows.find((one) => one.row === row)?.rejected.unconfirmedWarnings ?? []
    const isTwice = warnings.includes('duplicate_product')
    for (const warning of isTwice ? ['duplicate_product'] : warnings) review.confirm(row, warning)
    const t = this.#texts
    const said = isTwice ? t.twinConfirmed : t.rowAccepted
    SnackbarHelper.showSuccess(said(numberOf(sent.indexOf(row) + 1)))
  }

  async seeHistory(): Promise<void> {
    const { state, screens } = this.#needs
    const shopId = state.review.unverifiedApply?.shopId ?? state.shop?.id
    if (state.isApplying || !this.mustSeeHistory || !shopId) return
    await screens.showHistory(shopId)
    if (!state.isShown) return
    if (state.review.unverifiedApply) return state.seeHistory()
    await this.#note(false)
    runInAction(() => {
      this.isGone = false
    })
  }

  async retryCheckpoint(): Promise<void> {
    const { state } = this.#needs
    if (state.isApplying || !state.review.unverifiedApply) return
    await state.whileApplying(() => state.saveNow()).catch(() => {})
  }

  /** Hands all rows that have a product to the page where a purchase is typed. */
  async enterByHand(): Promise<void> {
    const { app, state, review, screens, close } = this.#needs
    const { shop, category, day, products, stock, bills, gatePasses, result } = state
    if (state.isLocked || !shop) return
    const rows = handOver(app.get(Bhasha).of(billReadingTexts), [...review.rows, ...review.added])
    if (rows.quantities.size === 0) return SnackbarHelper.showError(this.#texts.noProducts)
    await state.saveNow().catch((error) => AppLogger.error('A bill that is entered by hand can’t be kept', error))
    const { draftKey } = state
    const imageUrls = result?.imageUrls ?? []
    const vendorId = vendorIdOf(this.#purchase)
    const vendorName = vendorNameOf(this.#purchase) ?? ''
    close()
    await screens.enterByHand({
      ...rows,
      shop,
      category,
      day,
      products,
      stock,
      bills,
      gatePasses,
      imageUrls,
      draftKey,
      vendor: vendorId ? { id: vendorId, name: vendorName } : undefined,
      number: invoiceNumberOf(this.#purchase) ?? '',
      foot: result && footOf(result),
      printedDate: printedDay(result?.invoiceDate),
    })
  }
}
