/*
 * Keeps the state of each shop's day as loaded from its approval cards, and lays the decisions
 * made here over those cards. load runs when the chat groups change or through refresh, and asks
 * nothing while EvidenceSwitch is off. approve and undo share decide, which puts a successful
 * answer into #decided and has withDecisions work out the shop's state anew. A session change
 * empties the store through forget, and answers belonging to an earlier session are not written
 * into it.
 */
import { observable, observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import type { ApprovalCard } from '#data/papers/evidence/approvalRecords.ts'
import { EvidenceHttpApi } from '#data/papers/evidence/EvidenceHttpApi.ts'
import type { EvidenceError, EvidenceResult, ServerEnvelope } from '#data/papers/evidence/EvidenceResult.ts'
import { CapabilitiesPaathak } from './CapabilitiesPaathak.ts'
import { PATA_NAHI, type ShopHaal, shopHaalOf } from './ShopHaal.ts'

const FRESH_MS = 30_000
/**
 * Shops asked side by side. With ten shops the rounds are 4, 4 and 2, each waiting for the slowest
 * of the one before.
 */
const AT_ONCE = 4

/** Whether days are approved from the chat. Not in this release: while it is off, the server is asked nothing. */
export class EvidenceSwitch {
  isOn = false
}

interface Override {
  readonly card: Partial<ApprovalCard>
  readonly envelope: ServerEnvelope
}

/**
 * These are also the names of the API's methods: decide calls the one that the decision names.
 */
type Decision = 'approve' | 'undoApproval'

/** How the day of every shop stands, and what is approved or taken back here. */
export class ShopHaalStore extends InApp {
  lastError: EvidenceError | undefined = undefined
  readonly capabilities = this.app.get(CapabilitiesPaathak)
  /**
   * Not deep: readers notice when a shop's entry is replaced, not when something inside it is
   * changed. Put in a new object for each change.
   */
  readonly #states = observable.map<string, ShopHaal>(undefined, { deep: false })
  /** What was decided here, until the server's own cards say so. */
  readonly #decided = new Map<string, Override>()
  /** Of each card the last thing that was tried, until its answer has come: another try is the same one again. */
  readonly #tries = new Map<string, { readonly decision: Decision; readonly key: string }>()
  #isLoading = false
  /**
   * Makes the time since the last load infinite, so the first load is never taken for a fresh one.
   */
  #loadedAt = Number.NEGATIVE_INFINITY
  readonly #isOn = this.app.get(EvidenceSwitch)
  readonly #groups = this.app.get(ChatGroupsController)
  readonly #api = this.app.get(EvidenceHttpApi)
  readonly #session = this.app.session
  readonly #clock = this.app.platform.clock

  constructor(app: App) {
    super(app)
    makeState(this, { lastError: observableRef, capabilities: false, haalOf: false, envelopeOf: false })
    app.session.onChange(this.forget)
    // Runs when the groups change, not on construction. A failed load is dropped here, as nobody
    // awaits it.
    reaction(
      () => this.#groups.groups,
      () => void this.load().catch(() => {}),
    )
  }

  /**
   * A group without a shop, and a shop not loaded yet, both get the shared PATA_NAHI.
   */
  haalOf = ({ shopId }: Pick<ChatGroup, 'shopId'>): ShopHaal => (shopId && this.#states.get(shopId)) || PATA_NAHI

  /** Came with the last decision on a card, or with all cards of its shop. */
  envelopeOf = (shopId: string, recordId: string): ServerEnvelope | undefined => {
    const { envelope } = this.haalOf({ shopId })
    return this.#decided.get(recordId)?.envelope ?? envelope
  }

  async refresh({ force = false } = {}): Promise<void> {
    if (!this.#isOn.isOn) return
    await this.capabilities.load({ force })
    await this.load({ force })
  }

  async load({ force = false } = {}): Promise<void> {
    const now = this.#clock.now().getTime()
    if (!this.#isOn.isOn || this.#isLoading || (!force && now - this.#loadedAt < FRESH_MS)) return
    // The empty list makes flatMap drop groups without a shop, and the set removes repeats: shops
    // a, none, a give just a.
    const shops = [...new Set(this.#groups.groups.flatMap(({ shopId }) => shopId || []))]
    if (shops.length === 0) return
    const isSameSession = this.#session.sameAsNow()
    this.#isLoading = true
    try {
      for (let at = 0; at < shops.length && isSameSession(); at += AT_ONCE) {
        await Promise.all(shops.slice(at, at + AT_ONCE).map((shopId) => this.loadShop(shopId)))
      }
      // Set after the last round, even if single shops failed, since loadShop deals with their
      // failures itself.
      if (isSameSession()) this.#loadedAt = this.#clock.now().getTime()
    } finally {
      // After a session change forget has cleared the flag already, and it may now belong to a
      // load of the new session.
      if (isSameSession()) this.#isLoading = false
    }
  }

  approve(shopId: string, card: ApprovalCard): Promise<EvidenceResult<ApprovalCard>> {
    return this.decide('approve', shopId, card, ({ status, lane, approvedAt, undoUntil, approvedBy }) => ({
      status,
      lane,
      approvedAt,
      undoUntil,
      approvedBy,
    }))
  }

  undo(shopId: string, card: ApprovalCard): Promise<EvidenceResult<ApprovalCard>> {
    // Fixed values, not those of the answer. The undefined ones are needed: spread over the card,
    // they blank out the times and the name of the approval.
    return this.decide('undoApproval', shopId, card, () => ({
      status: 'pending',
      canApproveHere: true,
      approvedAt: undefined,
      undoUntil: undefined,
      approvedBy: undefined,
    }))
  }

  private async loadShop(shopId: string): Promise<void> {
    const isSameSession = this.#session.sameAsNow()
    // Remembers which decisions existed before the request. One made while it is under way is a
    // different object, so the comparison below keeps it.
    const before = new Map(this.#decided)
    const result = await this.#api.getApprovalCards(shopId).catch(() => undefined)
    if (!isSameSession()) return
    runInAction(() => {
      if (!result?.ok) {
        this.#states.set(shopId, PATA_NAHI)
        return
      }
      // These cards are newer than what was decided before they were asked for.
      for (const { recordId } of result.value.cards) {
        if (this.#decided.get(recordId) === before.get(recordId)) this.#decided.delete(recordId)
      }
      this.#states.set(shopId, this.withDecisions(shopHaalOf(result.value, result.envelope)))
    })
  }

  private async decide(
    decision: Decision,
    shopId: string,
    { recordId }: ApprovalCard,
    change: (changed: ApprovalCard) => Partial<ApprovalCard>,
  ): Promise<EvidenceResult<ApprovalCard>> {
    const isSameSession = this.#session.sameAsNow()
    const last = this.#tries.get(recordId)
    // The same decision after a lost answer goes out under its old key; the opposite decision gets
    // a new one.
    const current = last?.decision === decision ? last : { decision, key: crypto.randomUUID() }
    this.#tries.set(recordId, current)
    const result = await this.#api[decision](recordId, current).catch((): EvidenceResult<ApprovalCard> => {
      const envelope = { serverTime: this.#clock.now(), clockSkewSec: 0 }
      return { ok: false, error: { code: 'serverUnavailable', severity: 'warn', details: {} }, envelope }
    })
    if (!isSameSession()) return result
    const isAnswered = result.ok || !['offline', 'serverUnavailable'].includes(result.error.code)
    // A later, opposite decision may have taken this place while the answer was awaited, and its
    // key must stay.
    if (isAnswered && this.#tries.get(recordId) === current) this.#tries.delete(recordId)
    runInAction(() => {
      this.lastError = result.ok ? undefined : result.error
      if (!result.ok) return
      this.#decided.set(recordId, { card: change(result.value), envelope: result.envelope })
      const held = this.#states.get(shopId)
      if (held) this.#states.set(shopId, this.withDecisions(held))
    })
    return result
  }

  private withDecisions(haal: ShopHaal): ShopHaal {
    if (this.#decided.size === 0) return haal
    // Only the decided fields are replaced. shopHaalOf then counts again: with two cards pending,
    // approving one leaves a pendingCount of 1.
    const cards = haal.cards.map((card) => ({ ...card, ...this.#decided.get(card.recordId)?.card }))
    const envelope = haal.envelope ?? this.#decided.get(cards[0]?.recordId ?? '')?.envelope
    return envelope ? shopHaalOf({ cards, quiet: haal.quiet }, envelope) : haal
  }

  private forget() {
    this.#states.clear()
    this.#decided.clear()
    this.#tries.clear()
    this.#isLoading = false
    this.lastError = undefined
    this.#loadedAt = Number.NEGATIVE_INFINITY
  }
}
