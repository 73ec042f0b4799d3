import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import { InApp } from '#core/InApp.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import {
  hasUnverifiedApply,
  mayBeBooked,
  readSmartPurchaseDraft,
  type SmartPurchaseDraft,
  storedPurchaseDraft,
} from './SmartPurchaseDraft.ts'

const BOX = 'smart_purchase_drafts'
const HOURS_KEPT = 25
const BOOKED = 'booked_bills'
const MOST_KNOWN = 50

/** Bills that aren't booked yet, on this phone, with their photos. Everybody finds only his own. */
export class SmartPurchaseDraftService extends InApp {
  private readonly box: DraftBox<SmartPurchaseDraft>
  private readonly clock = this.app.platform.clock
  private readonly locks = this.app.platform.locks
  private readonly memory = this.app.get(OwnMemory)

  constructor(app: App) {
    super(app)
    this.box = new DraftBox<SmartPurchaseDraft>(app, BOX, {
      read: (json) => readSmartPurchaseDraft(json, this.clock.now()),
      expired: (draft, now) => !mayBeBooked(draft) && wholeHoursSince(draft.updatedAt, now) >= HOURS_KEPT,
      files: ({ billPaths, gatePassPaths }) => [...billPaths, ...gatePassPaths],
    })
  }

  /**
   * The first save of a bill. Answers its key, which isn't the given one when another bill lies there: that one may hold
   * a booking of which nobody knows the end.
   */
  saveNew(draft: SmartPurchaseDraft): Promise<string> {
    return this.locks.exclusive(BOX, async () => {
      let key = draft.key
      for (let number = 2; await this.box.get(key); number++) key = `${draft.key}:${number}`
      await this.saveDraft({ ...draft, key })
      return key
    })
  }

  /** Rejects when the phone can't keep it. */
  saveDraft = (draft: SmartPurchaseDraft): Promise<void> =>
    this.box.save(draft.key, Object.assign({}, draft, { toJSON: () => storedPurchaseDraft(draft) }))

  getDraft = (key: string): Promise<SmartPurchaseDraft | undefined> => this.box.get(key)

  /**
   * `isSent`: it is on its way from the page where it is entered by hand. Whatever becomes of the answer, nobody may book
   * it from its photos before he has looked whether it is there: no job tells the server that it is the same.
   */
  async noteByHand(key: string, isSent: boolean): Promise<void> {
    const draft = await this.getDraft(key)
    if (!draft || draft.status === 'submitted') return
    const { shopId, shopName, day } = draft
    const { unverified_apply: _, ...snapshot } = draft.snapshot ?? {}
    this.mark(draft, isSent)
    const unverified_apply = { shop_id: shopId, shop_name: shopName, date: day }
    await this.saveDraft({ ...draft, snapshot: { ...snapshot, ...(isSent && { unverified_apply }) } })
  }

  /** It is booked, here or by hand: nobody is asked to go on with it. */
  async markSubmitted(key: string): Promise<void> {
    const draft = await this.getDraft(key)
    if (!draft) return
    this.mark(draft, true)
    await this.saveDraft({ ...draft, status: 'submitted', updatedAt: this.clock.now() })
  }

  /** Whoever goes on with a bill that may be booked is led to the history, and decides there. */
  takeUp(draft: SmartPurchaseDraft) {
    if (hasUnverifiedApply(draft)) this.mark(draft, false)
  }

  /** Known at once, also in another window that still has the bill open: it may neither book it nor offer it again. */
  isSubmitted = (draft: Pick<SmartPurchaseDraft, 'key' | 'createdAt'>): boolean => this.booked.includes(markOf(draft))

  /** With its photos, unless another draft needs them. */
  deleteDraft = (key: string): Promise<void> => this.box.remove(key)

  removeStaleDrafts = (): Promise<void> => this.box.dropExpired()

  private mark(draft: SmartPurchaseDraft, isBooked: boolean) {
    const others = this.booked.filter((mark) => mark !== markOf(draft))
    this.memory.write(BOOKED, [...others, ...(isBooked ? [markOf(draft)] : [])].slice(-MOST_KNOWN))
  }

  private get booked(): readonly unknown[] {
    const booked = this.memory.read(BOOKED)
    return Array.isArray(booked) ? booked : []
  }

  /** What this person has left open in a shop, the newest first. */
  async openDrafts(shopId: string): Promise<SmartPurchaseDraft[]> {
    const drafts = await this.box.own(`${shopId}:`, ({ updatedAt }) => updatedAt)
    return drafts.filter(({ status }) => status !== 'submitted')
  }
}

/** Its key alone may be another bill's one day. */
const markOf = ({ key, createdAt }: Pick<SmartPurchaseDraft, 'key' | 'createdAt'>) => `${key} ${createdAt.getTime()}`
