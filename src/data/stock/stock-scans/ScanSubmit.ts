/*
 * Decides when a photographed stock register may go to the desk, sends it sheet by sheet, and
 * mends the rows that the desk rejects. A submit holds the shop's turn from the first read to the
 * removal of the files, so the checks and the sending rest on the same stored scan. Around each
 * request the scan on the disk is changed twice, once before it leaves and once with its answer,
 * so that a broken-off attempt can be taken up again. Row corrections ask the server outside the
 * turn and take it only to write the result.
 */
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import type { AppRule } from '#core/config/rules.ts'
import { InApp } from '#core/InApp.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { isRefusalOfEntry } from '#core/server/isRefusal.ts'
import { isBooked } from '#data/stock/register/registerCalls.ts'
import { stockSentBy } from '#data/stock/register/StockJaanch.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { type ApiAnswer, HttpStockScanApi, isOk } from './HttpStockScanApi.ts'
import type { SetupChange, ShopTurn, StockScanFiles } from './StockScanFiles.ts'
import {
  NO_ANSWER,
  pageCount,
  type RejectedRowRef,
  type SizeSheet,
  type StockScanSetup,
  type SubmitView,
  sheetOf,
  withSheet,
} from './scanRecords.ts'
import { sheetKind } from './sheetKinds.ts'
import { acceptedAs, submitRefusal } from './submitAnswer.ts'

/**
 * Counts only when the configured list of waits is empty.
 */
const DEFAULT_WAIT_SECONDS = 5

/** Every sheet with pages has been read, and nobody sends it yet. */
export const canSubmit = (setup: StockScanSetup): boolean =>
  pageCount(setup) > 0 &&
  !setup.sentAll &&
  setup.submit.status !== 'sending' &&
  setup.sheets.every(
    ({ pages, sent, status, items, stale }) =>
      pages.length === 0 || sent || (status === 'done' && items.length > 0 && !stale),
  )

/** The last answer is one that the rule lets the user pass over, once. */
export function canSendAnyway({ submit }: StockScanSetup, { show, when }: AppRule): boolean {
  const isRefused = ['unverified', 'refused', 'failed', 'error'].includes(submit.status)
  if (submit.overrideUsed || !isRefused || !show) return false
  // A condition that the rule leaves out matches anything: with http_status 409 and no code_in,
  // each refusal with 409 can be passed over, whatever its code.
  const { http_status: status, code_in: codes } = when
  return (
    (!Number.isInteger(status) || status === submit.httpStatus) &&
    (!Array.isArray(codes) || codes.includes(submit.code))
  )
}

/** Hands the rows of a whole register to the desk, and checks those that it refuses. */
export class ScanSubmit extends InApp {
  readonly #files: StockScanFiles
  readonly #api = this.app.get(HttpStockScanApi)
  readonly #config = this.app.get(AppConfig)
  readonly #log = this.app.get(RingLog)

  constructor(app: App, files: StockScanFiles) {
    super(app)
    this.#files = files
  }

  get rule(): AppRule {
    return this.#config.reviewAction('review.send_to_desk_anyway')
  }

  /**
   * `whenSent` hears of the finished scan once the desk has all of it; then nothing of it is left on the phone. Until it
   * ends nobody can change the shop's pages: a photo that comes meanwhile would be deleted unread.
   */
  submit(shopId: string, anyway: boolean, whenSent: (setup: StockScanSetup) => void): Promise<void> {
    const isCurrent = this.app.session.sameAsNow()
    return this.#files.inTurn(shopId, async (turn) => {
      const found = await turn.read()
      // Checked on what the disk holds now, not on what the screen showed: while this call waited
      // for its turn, another window may have sent the register or changed its pages.
      if (!isCurrent() || !canSubmit(found) || (anyway && !canSendAnyway(found, this.rule))) return
      const sent = await this.#sendAll(turn, found, { isCurrent, anyway })
      if (!sent) return
      whenSent(sent)
      await this.#clear(turn, shopId)
    })
  }

  /** What the desk had when the app died. As long as it lies here, its shop can't begin another register. */
  async clearSent(): Promise<void> {
    // A removal puts a new map in place of this one, so the loop goes on undisturbed over the map
    // it began with.
    for (const { shopId, sentAll } of this.#files.setups.values()) {
      if (sentAll)
        await this.#files.inTurn(shopId, async (turn) => {
          if ((await turn.read()).sentAll) await this.#clear(turn, shopId)
        })
    }
  }

  #clear(turn: ShopTurn, shopId: string): Promise<void> {
    // Comes before the removal: should the app die in between, sentAll still lies on the disk and
    // clearSent does both steps again.
    this.app.platform.preferences.setString(stockSentBy(shopId), 'true')
    return turn.remove()
  }

  /**
   * Stops at the first sheet that isn't accepted and answers undefined. Sheets accepted before it
   * stay marked as sent: if the second of three is refused, the next submit begins with the
   * second.
   */
  async #sendAll(
    turn: ShopTurn,
    { shopId, sheets, submit: before }: StockScanSetup,
    { isCurrent, anyway: isAnyway }: { isCurrent: () => boolean; anyway: boolean },
  ): Promise<StockScanSetup | undefined> {
    for (const sheet of sheets.filter(({ pages, sent }) => pages.length > 0 && !sent)) {
      const { kind } = sheet
      // A sheet whose earlier override may have arrived is repeated with the override, even if the
      // user now sends it the ordinary way.
      const anyway = isAnyway || sheet.sentAnyway
      // Builds a function, not a finished setup: a change that finds no room on the disk is run
      // again later, on whatever lies there by then.
      const changed =
        (fields: Partial<SizeSheet>, submit: Partial<SubmitView> = {}): SetupChange =>
        (setup) => ({
          ...withSheet(setup, kind, (one) => ({ ...one, ...fields })),
          submit: { ...setup.submit, ...submit },
        })
      const put = (...change: Parameters<typeof changed>) => turn.change(changed(...change))
      const { overrideUsed } = before
      // Before it leaves: whoever finds it after a restart can't know any more whether it has arrived.
      const view = { ...NO_ANSWER, overrideUsed, sheet: kind }
      const leaving = changed({ mayHaveArrived: true, sentAnyway: anyway }, { ...view, status: 'sending' })
      // Without this note on the disk the sheet doesn't leave. After a restart nothing would lock
      // its pages, and a changed sheet could reach the desk a second time.
      if (!(await turn.changeIfRoom(leaving))) {
        // It reaches the disk later: another window may have sent all of it by then.
        const { submit: seen } = await turn.read()
        const isAsSeen = ({ submit }: StockScanSetup) => submit.status === seen.status && submit.sheet === seen.sheet
        const failed = changed({}, { ...view, status: 'error', reason: 'noRoom' })
        await turn.change((setup) => (isAsSeen(setup) ? failed(setup) : setup))
        return undefined
      }
      const answer = await this.#send(shopId, sheet, anyway, isCurrent)
      // He has signed out. Whether it arrived, the next try will tell.
      if (!isCurrent()) {
        // Only the status changes, since 'sending' would block canSubmit. mayHaveArrived stays
        // true from the note above, which keeps the sheet locked until an answer settles it.
        await put({}, { status: 'timeout' })
        return undefined
      }
      const accepted = acceptedAs(answer)
      if (!accepted) {
        const isRefused = isRefusalOfEntry(answer.status)
        // A refusal of entry ends all doubt, also that of earlier tries. Otherwise doubt stays:
        // `sheet` was read before the note above, so its flag speaks of earlier tries. After a
        // timeout, a try that surely never left still gives true.
        const mayHaveArrived = !isRefused && (sheet.mayHaveArrived || answer.mayHaveArrived === true)
        const refusal = submitRefusal(sheet, answer)
        const { httpStatus, code, error } = refusal
        // Compared with the view from before this attempt, because the note above has already
        // wiped the stored answer.
        const isSame = before.httpStatus === httpStatus && before.code === code && before.error === error
        // The one override is spent only when the desk refuses entry; a lost connection leaves it
        // to the user.
        const used = { overrideUsed: overrideUsed || (anyway && isRefused), sameAgain: anyway && isSame }
        await put({ mayHaveArrived, sentAnyway: anyway && mayHaveArrived }, { ...refusal, ...used })
        return undefined
      }
      if (isBooked(accepted.sentStatus)) this.#log.add('submit_end', { khatra: accepted.sentStatus, sheet: kind })
      // The view stays at 'sending' until the next sheet or the closing change below replaces it,
      // so nobody can edit pages between two sheets.
      await put({ ...accepted, sent: true, mayHaveArrived: false, sentAnyway: false })
    }
    return turn.change((setup) => {
      const sent = setup.sheets.filter(({ pages }) => pages.length > 0)
      // Gathers all sheets with pages, also those accepted in an earlier attempt. Equal statuses
      // are named once: 'a', 'a', 'b' give 'a · b'. Empty messages are left out.
      const submit: SubmitView = {
        ...setup.submit,
        status: 'sent',
        httpStatus: 200,
        serverStatus: [...new Set(sent.map(({ sentStatus }) => sentStatus))].join(' · '),
        message: sent.flatMap(({ sentMessage }) => sentMessage || []).join(' · '),
      }
      return { ...setup, submit, sentAll: true }
    })
  }

  async #send(shopId: string, sheet: SizeSheet, anyway: boolean, isCurrent: () => boolean): Promise<ApiAnswer> {
    const answer = await this.#ask(shopId, sheet, anyway)
    // Worth a second try are a 5xx and a status 0 that wasn't a timeout. So 503 is repeated, while
    // 422 or a timeout goes straight back to the caller.
    const isLost = answer.status === 0 ? !answer.timedOut : answer.status >= 500
    if (!isLost || !isCurrent()) return answer
    this.#log.add('queue_retry', { attempt: 1, why: `submit ${answer.status}`, sheet: sheet.kind })
    // There is one retry, so only the first entry counts: [2, 8] waits 2000 ms. An entry of 0 is
    // kept and means no wait.
    const [seconds = DEFAULT_WAIT_SECONDS] = this.#config.settingValue('upload.retry_backoff_s') as readonly number[]
    await this.app.platform.clock.wait(seconds * 1000)
    if (!isCurrent()) return answer
    const next = await this.#ask(shopId, sheet, anyway)
    // The second answer counts, but doubt from the first survives it: the lost request may have
    // arrived even if the repeated one didn't.
    return { ...next, mayHaveArrived: answer.mayHaveArrived || next.mayHaveArrived }
  }

  async #ask(shopId: string, { kind, sessionId, items }: SizeSheet, anyway: boolean): Promise<ApiAnswer> {
    this.#log.add('submit_start', { sheet: kind, session_id: sessionId, items: items.length, override: anyway })
    const now = () => this.app.platform.clock.now().getTime()
    const start = now()
    // Spreading false adds nothing, so the rule's extra fields go along only with an override.
    // They come last and win over fields of the same name.
    const answer = await this.#api.submitSheet({
      shop_id: shopId,
      session_id: sessionId,
      stock_column: 'opening',
      category: sheetKind(kind).category,
      items,
      ...(anyway && this.rule.carry),
    })
    this.#log.add('submit_end', {
      status: answer.status,
      sheet: kind,
      ms: now() - start,
      ...(answer.timedOut && { timeout: true }),
      body: answer.text || JSON.stringify(answer.body),
    })
    return answer
  }

  /** Has the server read one row again. Answers what went wrong. */
  async rereadRow(shopId: string, row: RejectedRowRef): Promise<string | undefined> {
    const { jobId } = this.#sheetOf(shopId, row) ?? {}
    // Nobody knows on which page the row stands: the bottle itself says more.
    if (!jobId || row.page === 0) return this.app.get(Bhasha).configText('stock.row.verify')
    const answer = await this.#api.reextractRow(jobId, row.page, row.rowNumber)
    const found = answer.body.extracted_row
    // A good status without a row object counts as a failure too, as there is nothing to write
    // into the sheet.
    if (!isOk(answer) || !isJsonObject(found)) return this.#whyNot(answer)
    await this.#patch(shopId, row, rereadFields(found), { reread: true })
    return undefined
  }

  /** Shows the server the bottle's label. Answers what went wrong. */
  async verifyRowByPhoto(shopId: string, row: RejectedRowRef, photo: Blob): Promise<string | undefined> {
    const sheet = this.#sheetOf(shopId, row)
    if (!sheet) return undefined
    // Any face but 'back' counts as the front.
    const face = row.face === 'back' ? 'back' : 'front'
    const answer = await this.#api.verifyRow({ shopId, sheet, row, face, photo })
    if (!isOk(answer)) return this.#whyNot(answer)
    // For the back this sets verified_via_image and verified_via_image_back. The patch merges, so
    // a mark set earlier for the front remains.
    const fields = { verified_via_image: true, [`verified_via_image_${face}`]: true }
    await this.#patch(shopId, row, fields, { verified: true })
    return undefined
  }

  #whyNot = (answer: ApiAnswer) => failureText(this.app.get(Bhasha), { ...answer, statusCode: answer.status })

  #sheetOf(shopId: string, row: RejectedRowRef): SizeSheet | undefined {
    const setup = this.#files.setups.get(shopId)
    return setup && sheetOf(setup, row.sheet)
  }

  async #patch(
    shopId: string,
    row: RejectedRowRef,
    fields: JsonObject,
    marks: Partial<Pick<RejectedRowRef, 'verified' | 'reread'>>,
  ): Promise<void> {
    // Page 0 means that the page is unknown; then the row number alone decides, and the first item
    // that has it is patched.
    const isRow = (item: JsonObject) =>
      item.row_number === row.rowNumber && (row.page === 0 || item.page_number === row.page)
    const isRef = (one: RejectedRowRef) =>
      one.sheet === row.sheet && one.rowNumber === row.rowNumber && one.page === row.page && one.itemId === row.itemId
    await this.#files.change(shopId, (setup) => {
      const patched = withSheet(setup, row.sheet, (sheet) => {
        // Looked up inside the change, since the items may have been replaced while the server was
        // answering. If the row is gone the sheet stays as it is, but the rejected entry still
        // gets its marks.
        const at = sheet.items.findIndex(isRow)
        return at < 0 ? sheet : { ...sheet, items: sheet.items.with(at, { ...sheet.items[at], ...fields }) }
      })
      const rejected = setup.submit.rejected.map((one) => (isRef(one) ? { ...one, ...marks } : one))
      return { ...patched, submit: { ...setup.submit, rejected } }
    })
  }
}

function rereadFields(found: JsonObject): JsonObject {
  const { opening, receipt, sale, closing_stock } = found
  const name = new JsonFields(found).nonEmptyText('brand_name')
  // The opening count fills two fields, and what isn't a number is dropped so that the old value
  // survives the merge. From opening 12, sale 0 and receipt null come opening_stock 12, quantity
  // 12 and sale 0.
  const numbers = Object.entries({ opening_stock: opening, quantity: opening, receipt, sale, closing_stock })
  return {
    ...Object.fromEntries(numbers.filter(([, value]) => typeof value === 'number')),
    ...(name && { brand_name: name }),
  }
}
