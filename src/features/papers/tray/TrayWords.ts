/*
 * Turns the state of the tray and its pages into the sentences, labels and button texts shown to
 * the user. It changes nothing: each answer is worked out afresh from TrayState, the page and the
 * server's reply. Most methods go through their cases from the most pressing to the mildest and
 * return at the first that fits, so the order of the conditions is part of the meaning. The words
 * come from configured keys, from the typed text sets, or from the reply's own language maps.
 */
import type { App } from '#core/App.ts'
import { type LanguageMap, languageTags, pickText, type TextValues } from '#core/config/languages.ts'
import { InApp } from '#core/InApp.ts'
import type { TrayServerJawab } from '#data/papers/precheck/TrayServerJawab.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { ruleLabel } from '#l10n/ruleLabel.ts'
import type { Panna, TrayNateeja } from './Panna.ts'
import type { TrayState } from './TrayState.ts'
import { trayTexts } from './texts/index.ts'

/**
 * TrayWorker appends the kind to this prefix, as in "no_server_checks_for_invoice", when it
 * answers without asking the server. Both sides must keep the same spelling, or such a page would
 * pass for one the server has checked.
 */
const NO_CHECKS = 'no_server_checks_for_'
/**
 * The element type admits undefined so that an optional reason can be looked up directly. A
 * missing reason isn't in the list and counts as no service fault.
 */
const SERVICE_FAULTS: readonly (string | undefined)[] = [
  'timeout',
  'network',
  'photo_quality_not_checked',
  'server_quality_unproven',
]
const UNREADABLE: readonly (string | undefined)[] = ['unreadable', 'phone_quality_not_checked']
const PHOTO_FAULTS = { a2: 'blurred', a3Andhera: 'tooDark', a3Chamak: 'tooBright', a5: 'tooPale' } as const
const KINDS = { saleSheet: 'tray.kind_sale_sheet', invoice: 'tray.kind_invoice', gatePass: 'tray.kind_gate_pass' }

/** What the tray says of its pages, in the user's language. */
export class TrayWords extends InApp {
  private readonly bhasha = this.app.get(Bhasha)
  private readonly tray: TrayState

  constructor(app: App, tray: TrayState) {
    super(app)
    this.tray = tray
  }

  text = (key: string, values?: TextValues): string => this.bhasha.configText(key, values)

  /** What the help button tells before it is tapped. */
  status(page: Panna): string {
    // Review comes first, then a running check, then the lack of a verdict. A held page stops
    // counting as held once sendAnyway is set, and then gets the words for that. A page without a
    // server reply is only called clear, since "checked" would claim too much.
    const state = this.tray.stateOf(page)
    if (state.goesToReview) return this.text('tray.send_for_review')
    if (state.awaitingPhoneCheck || page.serverChecking) return this.sheet.checking
    if (state.checkIncomplete) return this.text('tray.check_incomplete')
    if (state.softHold) return this.text('tray.send_unchecked')
    if (state.held && !page.sendAnyway) return this.own.heldPages(1)
    if (page.sendAnyway) return this.sheet.willBeSentAnyway
    const attention = state.needsAttention && this.attention(page)
    if (attention) return attention
    return !state.needsAttention && !page.serverReply ? this.text('tray.photo_clear') : this.own.checkedFine
  }

  /** Why a page is held, one line each. */
  reasons(page: Panna): readonly string[] {
    // The phone's own findings hide the server's lines, because a page that failed on the phone
    // has to be taken again whatever the server read. The server's lines may include empty
    // strings, which holdReason skips.
    if (page.binarised) return [this.text('tray.binarised')]
    if (page.phoneResult && page.phoneResult !== 'theek') return [this.photoFault(page.phoneResult)]
    return this.lines(page.serverReply)
  }

  /** The shortest word on what is wrong, beside the button that sends. */
  holdReason(page: Panna): string | undefined {
    // The open info panel takes the place of this short word, so nothing is said twice.
    if (this.tray.isInfoOpen) return undefined
    const { needsAttention, held } = this.tray.stateOf(page)
    if (needsAttention) return this.attention(page)
    return held ? this.reasons(page).find(Boolean) : undefined
  }

  /** What one should look at on a page that may go. */
  attention({ serverReply }: Panna): string | undefined {
    // Line texts that have words in the user's language win, at most two of them: with three, the
    // third is left out. Without such texts the first named line check is put into words, and a
    // check without a word yields undefined.
    const lines = this.lines(serverReply).filter(Boolean)
    if (lines.length > 0) return lines.slice(0, 2).join(' · ')
    const check = serverReply?.lineChecks.find(Boolean)
    if (!check) return undefined
    if (check === 'C1') return this.text('tray.other_shop_note')
    const what = this.mark(check)
    return what && this.text('tray.missing_note', { what })
  }

  /** What the server has found in order, as "✓ Date · ✓ Total — 750 ML page". */
  marksSummary(page: Panna): string | undefined {
    const { serverReply: reply } = page
    if (!reply || !this.serverNeTheekKaha(page)) return undefined
    // The order is that of this list, not of the reply: passedChecks of B4 and B1 still gives B1
    // first. Checks outside the list aren't shown.
    const passed = ['B1', 'B2', 'B4'].filter((mark) => reply.passedChecks.includes(mark))
    const marks = passed.map((mark) => `✓ ${this.text(`tray.mark.${mark}`)}`).join(' · ')
    const identity = this.identity(reply)
    if (marks) return identity ? `${marks} — ${identity}` : marks
    return identity && `✓ ${identity}`
  }

  /** The server itself has judged the page, and found nothing. */
  serverNeTheekKaha(page: Panna): boolean {
    // A verdict of 'hari' isn't enough, as TrayWorker also gives it to kinds that were never sent
    // to the server. There must be a passed check or a recognised page as well, and no state that
    // casts doubt on the page.
    const { serverReply: reply } = page
    const state = this.tray.stateOf(page)
    const isOther = state.isNormalPhoto || state.held || state.needsAttention || state.softHold || state.checkIncomplete
    if (!reply || isOther || reply.verdict !== 'hari' || reply.why?.startsWith(NO_CHECKS)) return false
    return reply.passedChecks.length > 0 || reply.pageIdentity !== undefined
  }

  /** Of a page that may go. Nothing here may claim a check that wasn't made. */
  green({ paper, serverReply }: Panna): string {
    // Kinds without a name of their own, such as 'photo', give an empty string, and the status
    // then stands alone without the separator.
    const kind = paper.kind in KINDS ? this.text(KINDS[paper.kind as keyof typeof KINDS]) : ''
    const isUnchecked = serverReply?.why?.startsWith(NO_CHECKS)
    const status = isUnchecked
      ? this.text('tray.no_server_checks')
      : serverReply
        ? this.own.checkedFine
        : this.text('tray.photo_clear')
    return kind ? `${kind} · ${status}` : status
  }

  /** Why there is no verdict. */
  unchecked(page: Panna): string {
    // The phone's fault goes before the server's reason, since a better photo is something the
    // user can do at once. Reasons in neither list end in the general "unavailable" text.
    if (this.tray.stateOf(page).softHold) return this.text('tray.send_unchecked')
    if (page.offerNormalPhoto) return this.own.noPageSeen
    if (page.phoneResult && page.phoneResult !== 'theek') return this.photoFault(page.phoneResult)
    if (UNREADABLE.includes(page.serverReply?.why)) return this.text('tray.normal_source_missing')
    const isService = SERVICE_FAULTS.includes(page.serverReply?.why)
    return this.text(isService ? 'tray.check_service_unavailable' : 'tray.check_unavailable')
  }

  /** The server may ask to write something first. */
  retake({ serverReply: reply, phoneResult, binarised }: Panna): string {
    // The server's wording is used only when its verdict is what rejects the page. If the phone
    // has refused the photo or it is binarised, the plain request to take it again applies.
    const isServers = reply?.verdict === 'laal' && phoneResult === 'theek' && !binarised
    if (!isServers || (!reply.actionLabel && !reply.actionCode)) return this.sheet.takeItAgain
    // A label may exist without text in the user's language. The action code then decides, and any
    // code but write_then_retake gives the plain retake text.
    const label = this.pick(reply.actionLabel)
    if (label) return label
    const isWriting = reply.actionCode === 'write_then_retake'
    return this.text(isWriting ? 'precheck.btn.write_then_retake' : 'precheck.btn.retake')
  }

  sendAnyway = (): string => ruleLabel(this.app, 'review.submit_anyway')

  /** What stands over the photo; undefined: nobody has a word for it. */
  mark(check: string, reply?: TrayServerJawab): string | undefined {
    // B3 can name the very page that was recognised, but only if the caller passes the reply.
    // Otherwise it falls back to the general text like the other checks.
    const panna = check === 'B3' && reply && this.identity(reply)
    if (panna) return this.text('tray.mark.B3.panna', { panna })
    const key = `tray.mark.${check}`
    const text = this.text(key)
    // A text equal to its key is taken to mean that no text exists, so the raw key doesn't reach
    // the screen.
    return text === key ? undefined : text
  }

  /** Of all pages together. */
  trayStatus(): string {
    const { pages, checking } = this.tray
    // Kept in the order of pages, because the counts below match the two lists by index.
    const states = pages.map((page) => this.tray.stateOf(page))
    const queue = pages.filter((_, index) => states[index]!.awaitingPhoneCheck)
    // An incomplete check counts as held here, except when the server was unavailable; those pages
    // are counted in retry instead, where asking again may help.
    const held = states.filter((state, index) => {
      const isHeld = state.held && !pages[index]!.sendAnyway
      return isHeld || (state.checkIncomplete && !state.serverCheckUnavailable && !state.awaitingPhoneCheck)
    }).length
    const retry = states.filter((state) => state.serverCheckUnavailable && !state.awaitingPhoneCheck).length
    if (this.tray.busy) return this.text('precheck.sending')
    if (pages.length === 0) return this.sheet.takeFirstPage
    if (queue.length > 0) {
      const active = queue.filter((page) => checking.has(page)).length
      // With five pages, three waiting of which one is being checked, and one to retry: active is
      // 1, queued 2, and done 5 - 3 - 1 = 1.
      const done = pages.length - queue.length - retry
      return this.text(retry ? 'tray.check_progress_retry' : 'tray.check_progress', {
        active,
        queued: queue.length - active,
        done,
        retry,
      })
    }
    if (held > 0) return this.own.heldPages(held)
    if (retry > 0) {
      const isNetwork = this.tray.cutOff.length > 0
      return isNetwork ? this.text('tray.check_retry_count', { count: retry }) : this.own.checkAgain(retry)
    }
    // One page that went without a full check is enough to drop the word "checked" for the whole
    // tray.
    const isPlain = pages.some((page, index) => {
      const { isNormalPhoto, softHold } = states[index]!
      return isNormalPhoto || page.sendAnyway || softHold
    })
    return isPlain ? this.own.sendPages(pages.length) : this.own.sendCheckedPages(pages.length)
  }

  /** On what the big button does now. */
  sendLabel(): string {
    const { pages } = this.tray
    // Until the tray is ready the button tells what is still in the way. Afterwards "checked"
    // needs the server's own approval of each page, which is stricter than the test in trayStatus.
    if (!this.tray.isReady) return this.trayStatus()
    if (pages.some((page) => this.tray.stateOf(page).goesToReview)) return this.text('tray.send_for_review')
    const isChecked = pages.every((page) => this.serverNeTheekKaha(page))
    return isChecked ? this.own.sendCheckedPages(pages.length) : this.own.sendPages(pages.length)
  }

  private identity({ pageIdentity: page }: TrayServerJawab): string | undefined {
    if (!page) return undefined
    return page.isBeer ? this.text('tray.panna.beer') : this.text('tray.panna.size', { ml: page.sizeMl })
  }

  /**
   * A line without text in the user's language becomes an empty string, so callers that join or
   * choose lines must filter first.
   */
  private lines = (reply: TrayServerJawab | undefined): string[] =>
    (reply?.lineTexts ?? []).map((line) => this.pick(line) ?? '')

  private pick = (text: LanguageMap | undefined) => pickText(text, languageTags[this.bhasha.language])

  private photoFault = (result: Exclude<TrayNateeja, 'theek'>): string => this.own[PHOTO_FAULTS[result]]

  private get own() {
    return this.bhasha.of(trayTexts)
  }

  private get sheet() {
    return this.bhasha.of(saleSheetTexts)
  }
}
