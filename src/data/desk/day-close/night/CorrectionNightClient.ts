import type { App } from '#core/App.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { isRefusal, isRefusalOfEntry } from '#core/server/isRefusal.ts'
import {
  CorrectionClient,
  type CorrectionRequest,
  type CorrectionRules,
} from '#data/desk/corrections/CorrectionClient.ts'
import { CorrectionReplyFailure } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { SavedStep } from '#data/desk/corrections/SavedStep.ts'
import type { NightDraft } from './NightDraft.ts'
import { type NightCode, NightFailure, nightNeeds } from './NightFailure.ts'
import { isValidNight, type NightScope } from './NightScope.ts'
import { type PendingNight, pendingNightKey, readPendingNight } from './PendingNight.ts'
import { type NightReceipt, type OthersNight, readNightReceipt, readOthersNight } from './readNightReceipt.ts'

const RULES: CorrectionRules = { tenant: 'none', seconds: 25, statuses: { 400: 'held' } }
const MOST_BYTES = 16_384
const GUARDED = { 'X-Brevanto-Guarded-Night': '1' }
const OPEN_DAYS = ['not_started', 'partial', 'submitted']

interface NightOpening {
  readonly scope: NightScope
  readonly stillCurrent: () => boolean
  readonly isEnabled: () => boolean
}

/** How a night stands on the server, beside what was sent from this phone. */
export interface NightDay {
  readonly acceptsNightInput: boolean
  /** The newest version; missing where the day has none. */
  readonly receipt: NightReceipt | undefined
  /** A form that was sent from here and isn't the newest version. */
  readonly unsaved: PendingNight | undefined
}

/**
 * Enters one night's count for one person. What is sent lies on the phone until the day shows what has become of it;
 * meanwhile no other form of that night can be sent, or the older one could arrive last.
 */
export class CorrectionNightClient {
  private readonly opening: NightOpening
  private readonly client: CorrectionClient
  private readonly sent: SavedStep

  private constructor(app: App, opening: NightOpening) {
    const { scope, stillCurrent, isEnabled } = opening
    this.opening = opening
    this.client = orFail(() => new CorrectionClient(app, RULES, { userId: scope.userId, stillCurrent }))
    nightNeeds(isEnabled(), 'disabled')
    const key = pendingNightKey(this.client.tenantId, scope)
    this.sent = new SavedStep(app, { guard: () => this.ensureUsable() }, { key })
  }

  static open = async (app: App, opening: NightOpening): Promise<CorrectionNightClient> =>
    new CorrectionNightClient(app, opening)

  /** Before and after everything that is waited for. */
  ensureUsable(): void {
    orFail(() => this.client.guard())
    nightNeeds(this.opening.isEnabled(), 'disabled')
    nightNeeds(isValidNight(this.opening.scope), 'invalid')
  }

  async loadDay(): Promise<NightDay> {
    this.ensureUsable()
    const { groupId, shopId, businessDay } = this.opening.scope
    const path = apiPath`/api/sales/smart-sale/correction-manifests/${groupId}/${businessDay}`
    const { data } = await this.send({ method: 'GET', path })
    nightNeeds(isJsonObject(data) && data.group_id === groupId && data.shop_id === shopId, 'changed')
    nightNeeds(data.business_day === businessDay, 'changed')
    return this.look()
  }

  /** What the day holds. Decides about the form that was sent from here, and forgets it where it can. */
  async look(): Promise<NightDay> {
    const day = await this.fetchDayClose()
    const acceptsNightInput =
      (day.expected as unknown[]).some(
        (one) => isJsonObject(one) && one.item_type_code === 'night_cash' && one.kind === 'form',
      ) && OPEN_DAYS.includes(day.status as string)
    const sent = await this.readPending()
    const stored = day.guarded_night_receipt
    if (stored === undefined || stored === null) {
      if (sent?.isDone) await this.forget(sent)
      return { acceptsNightInput, receipt: undefined, unsaved: sent }
    }
    const hash = isJsonObject(stored) ? stored.input_sha256 : undefined
    nightNeeds(isSha256(hash), 'held')
    const receipt = readNightReceipt(day, this.opening.scope, hash as string)
    const isThere = sent?.id === hash
    if (sent && (isThere || sent.isDone)) await this.forget(sent)
    return { acceptsNightInput, receipt, unsaved: isThere ? undefined : sent }
  }

  /** What a colleague has written down; undefined: nothing that can be read. */
  lookAtOthers = async (): Promise<OthersNight | undefined> => readOthersNight(await this.fetchDayClose())

  /**
   * Answers the receipt. While an earlier form may still arrive only that very one is taken: should it come twice, no
   * figure changes.
   */
  async submitNight(draft: NightDraft): Promise<NightReceipt> {
    this.ensureUsable()
    const text = draft.json
    nightNeeds(new TextEncoder().encode(text).length <= MOST_BYTES, 'invalid')
    try {
      return await this.sent.exclusive(() => this.submitAlone(draft, text))
    } catch (error) {
      // Another window is sending one.
      throw error instanceof CorrectionReplyFailure ? new NightFailure('uncertain') : error
    }
  }

  private async submitAlone(draft: NightDraft, text: string): Promise<NightReceipt> {
    const id = await draft.inputHash()
    const before = await this.readPending()
    nightNeeds(!before || before.id === id, 'uncertain')
    const sent: PendingNight = { id, fields: draft.fields, isDone: false }
    await this.keep(sent)
    const { shopId, businessDay } = this.opening.scope
    const about = JSON.stringify({ shop_id: shopId, date: businessDay, item_type_code: 'night_cash' })
    const jsonText = `${about.slice(0, -1)},"form_values":${text},"source_channel":"app"}`
    const path = '/api/sales/day-close/item'
    const answer = await this.send({ method: 'POST', path, jsonText, headers: GUARDED }, (failure) =>
      this.noteEnd(sent, failure, before?.isDone === false),
    )
    try {
      const receipt = readNightReceipt(this.checkDay(answer), this.opening.scope, id, draft)
      await this.forget(sent)
      return receipt
    } catch {
      throw new NightFailure('uncertain')
    }
  }

  /** What a failed try tells about the form: it has never left, or the server is done with it. Else nobody knows. */
  private async noteEnd(sent: PendingNight, { status = 0, mayHaveArrived }: CorrectionReplyFailure, isRepeat: boolean) {
    if (!mayHaveArrived && !isRepeat) await this.forget(sent)
    const isFault = status >= 500 && status !== 502 && status !== 504
    // The first of two tries may still arrive: only a word about the form itself ends both.
    const isDone = isRepeat ? isRefusalOfEntry(status) : isRefusal(status) || isFault
    if (isDone) await this.keep({ ...sent, isDone })
  }

  private async fetchDayClose(): Promise<JsonObject> {
    const { shopId, businessDay } = this.opening.scope
    const path = `/api/sales/day-close?${new URLSearchParams({ shop_id: shopId, date: businessDay })}`
    const answer = await this.send({ method: 'GET', path, headers: GUARDED })
    const { guarded_night: guarded } = answer
    nightNeeds(isJsonObject(guarded) && guarded.mode === 'immutable_night_input_v1', 'disabled')
    nightNeeds(guarded.supported === true && guarded.financial_status === 'not_approved', 'disabled')
    return this.checkDay(answer)
  }

  private checkDay({ success, day }: JsonObject): JsonObject {
    const { shopId, businessDay } = this.opening.scope
    nightNeeds(success === true && isJsonObject(day) && isUuid(day.id), 'changed')
    nightNeeds(day.shop_id === shopId && day.business_date === businessDay, 'changed')
    nightNeeds(Array.isArray(day.expected) && Array.isArray(day.items), 'changed')
    return day
  }

  /** A GET whose outcome is unknown has only failed to read. */
  private async send(
    request: CorrectionRequest,
    onFailure: (failure: CorrectionReplyFailure) => Promise<unknown> = async () => {},
  ): Promise<JsonObject> {
    this.ensureUsable()
    const isWrite = request.method === 'POST'
    const reply = await this.client.request(request).catch(async (failure: unknown) => {
      if (!(failure instanceof CorrectionReplyFailure)) throw failure
      await onFailure(failure)
      const { code, status, mayHaveArrived } = failure
      const isUnknown = isWrite && code === 'unavailable' && mayHaveArrived && status !== 401 && status !== 403
      const about = { isRefused: isRefusalOfEntry(status), isUnanswered: status === undefined }
      throw new NightFailure(isUnknown ? 'uncertain' : (code as NightCode), about)
    })
    this.ensureUsable()
    nightNeeds(isJsonObject(reply.json), isWrite ? 'uncertain' : 'unavailable')
    return reply.json
  }

  /** The form that was sent from here last, until the day has decided about it. */
  async readPending(): Promise<PendingNight | undefined> {
    const step = await ofDisk(this.sent.read())
    const sent = step && readPendingNight(step)
    nightNeeds(!step || sent !== undefined, 'held')
    return sent
  }

  private keep = (sent: PendingNight): Promise<unknown> => ofDisk(this.sent.write({ ...sent }))
  private forget = ({ id }: PendingNight): Promise<void> => ofDisk(this.sent.forget(id))
}

function orFail<T>(step: () => T): T {
  try {
    return step()
  } catch (error) {
    throw asNightFailure(error)
  }
}

const ofDisk = <T>(access: Promise<T>): Promise<T> =>
  access.catch((error) => {
    throw asNightFailure(error)
  })

const asNightFailure = (error: unknown): unknown =>
  error instanceof CorrectionReplyFailure ? new NightFailure(error.code as NightCode) : error
