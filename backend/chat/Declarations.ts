/*
 * Records what a person reports of a shop's money on a day, sets it against the books and lets a
 * manager, admin or owner review it. A correction is appended to `all` as a new version; only
 * `review` is set on an existing one. `record` and `review` both end in `tell`, which posts a
 * notice to the group through `Chats`. Receipts are built anew at each reading, so their
 * comparison follows the books as they stand then. Reported sums are in whole paise.
 */
import { toPaise } from '#core/money/rupees.ts'
import { businessToday, daysBetween, type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { mayOnly, refuse } from '../answers.ts'
import { CashCounts } from '../cash/CashCounts.ts'
import { Expenses } from '../expenses/Expenses.ts'
import { fullName, type Person } from '../people/People.ts'
import { runsTheShop } from '../people/rights.ts'
import { DailySales, paidOf } from '../sales/DailySales.ts'
import type { World } from '../World.ts'
import { Chats } from './Chats.ts'
import { demoDeclarations } from './demoDeclarations.ts'
import type { Group } from './Group.ts'
import { noticeOf } from './notices.ts'

type Fields = Readonly<Record<string, unknown>>

interface Paid {
  readonly amount_paise: number
}

/** As the app sends it. */
interface Body extends Fields {
  /**
   * Chosen by the client. With the person it marks one report, so that the same one can be sent
   * again without being recorded twice.
   */
  readonly client_declaration_id: string
  readonly shop_id: string
  readonly business_date: IsoDay
  readonly cash_received_paise: number
  readonly digital: readonly (Paid & { provider: string })[]
  readonly digital_total_paise: number
  readonly expenses: readonly (Paid & { purpose: string; payment_method: string })[]
  readonly handed_over_paise: number
  readonly cash_count_receipt_id: string | null
  readonly note: string | null
  /**
   * The version that the client last saw for this shop and day, or null when it knows of none.
   */
  readonly expected_version: number | null
}

interface Review {
  /**
   * Sending the same id again for a review already in place changes nothing and tells nobody.
   */
  readonly client_review_id: string
  readonly state: 'acknowledged' | 'questioned'
  readonly note?: string
  readonly reviewer_id: string
}

/** One version of what somebody says of a shop's money on one day. */
export interface Declaration {
  readonly id: string
  readonly groupId: string
  readonly person: Person
  readonly version: number
  readonly recordedAt: string
  readonly body: Body
  /** What the count that it names came to, in paise. */
  readonly counted: number | null
  /**
   * The one field that changes after recording. A new version begins without a review, even if the
   * one before had been acknowledged.
   */
  review?: Review
}

/** The reports of the day's money. They book nothing; each is told in its shop's sales group. */
export class Declarations {
  readonly all: Declaration[]
  private readonly world: World

  constructor(world: World) {
    this.world = world
    this.all = demoDeclarations(world)
    world.shows('daily_declarations', () => this.all.map(this.receiptOf))
  }

  record(me: Person, group: Group, fields: Fields): Fields {
    // The cast checks nothing; the checks below and `isWhole` have to do that before the lists and
    // sums are used.
    const body = fields as Body
    const known = this.all.find(({ person, body: one }) => {
      return person === me && one.client_declaration_id === body.client_declaration_id
    })
    // Comes before all other checks, so that a repeated report still gets its receipt when the day
    // has since run out or a newer version exists. The contents are compared as JSON text, so the
    // order of the fields counts too.
    if (known) {
      if (JSON.stringify(known.body) === JSON.stringify(body)) return this.receiptOf(known)
      refuse(409, { code: 'daily_declaration_reused', error: 'This id belongs to another report' })
    }
    if (body.shop_id !== group.form.shopId) refuse(403, 'The group belongs to another shop')
    const today = businessToday(this.world.clock.now())
    const day = readIsoDay(body.business_date) ?? refuse(422, 'business_date is no day')
    const ago = daysBetween(day, today)
    // A day in the future gives a negative number. On the 17th the 10th is 7 days ago and just
    // passes; the 9th passes only for those who run the shop, who may go back 62 days.
    if (ago < 0 || ago > (runsTheShop(me) ? 62 : 7)) refuse(422, 'This day can no longer be reported')
    if (!isWhole(body)) refuse(422, 'The sums do not fit')
    // The counted sum is fixed with the report, and stays null when no count is named.
    const counted = body.cash_count_receipt_id ? this.countedIn(body.cash_count_receipt_id, day) : null
    const before = this.newestOf(me.id, body)
    // Keeps two devices from overwriting each other unseen. The first report must send null and
    // one after version 2 must send 2; leaving the field out is a conflict, too.
    if (body.expected_version !== (before?.version ?? null)) {
      refuse(409, { code: 'daily_declaration_version_conflict', error: 'There is a newer version' })
    }
    const declaration: Declaration = {
      id: crypto.randomUUID(),
      groupId: group.id,
      person: me,
      version: (before?.version ?? 0) + 1,
      recordedAt: this.world.clock.now().toISOString(),
      body,
      counted,
    }
    // Must be in the list before the receipt is built. `isSuperseded` looks for the newest version
    // there, and would otherwise call this one outdated.
    this.all.push(declaration)
    const receipt = this.receiptOf(declaration)
    const told = ['business_date', 'version', 'actor_role', 'cash_received_paise', 'digital_total_paise', 'digital']
    const money = ['cash_expense_paise', 'non_cash_expense_paise', 'handed_over_paise', 'net_reported_cash_paise']
    // The notice carries chosen fields only, without the single expenses or the note. `only` drops
    // a `counted_cash_paise` that is null.
    this.tell(group, me, declaration, 'daily_declaration_recorded', {
      ...only(receipt, [...told, ...money, 'counted_cash_paise']),
      ...this.comparedInShort(declaration),
    })
    return receipt
  }

  /**
   * Gives every version of that day, the outdated ones marked `superseded`, in the order they were
   * recorded.
   */
  of = (group: Group, day: string | undefined): readonly Fields[] =>
    this.all.filter((one) => one.groupId === group.id && one.body.business_date === day).map(this.receiptOf)

  review(me: Person, group: Group, id: string, fields: Fields): void {
    const { client_review_id, expected_version, decision, note } = fields
    const declaration = this.all.find((one) => one.id === id && one.groupId === group.id) ?? refuse(404, 'No report')
    mayOnly(me, ['manager', 'admin', 'owner'], 'review a report')
    if (declaration.person === me) refuse(403, 'Nobody reviews his own report')
    // Stands before the version check, so that a repeated review is accepted quietly even after a
    // newer report has come in.
    if (declaration.review?.client_review_id === client_review_id) return
    // The reviewer must name the version he read, and it must still be the newest, or his decision
    // would apply to figures that have been replaced.
    if (expected_version !== declaration.version || this.isSuperseded(declaration)) {
      refuse(409, { code: 'daily_declaration_stale', error: 'There is a newer version' })
    }
    if (typeof client_review_id !== 'string' || (decision !== 'acknowledged' && decision !== 'questioned')) {
      refuse(422, 'This is no decision')
    }
    // A later review with another id replaces the one before it; earlier reviews are not kept.
    declaration.review = {
      client_review_id,
      state: decision,
      reviewer_id: me.id,
      ...(typeof note === 'string' && { note }),
    }
    this.tell(group, me, declaration, 'daily_declaration_reviewed', {
      business_date: declaration.body.business_date,
      version: declaration.version,
      actor_role: me.role,
      decision,
      review_state: decision,
      note: note ?? null,
      ...this.comparedInShort(declaration),
    })
  }

  private tell(group: Group, me: Person, { id, body }: Declaration, key: string, params: Fields): void {
    const review = crypto.randomUUID()
    const about = {
      day: body.business_date,
      source: { messageId: '', mediaId: '' },
      // Asked for the declaration, the notice gets the id of this report, and for any other name
      // an id made for this one notice.
      id: (name: string) => (name === 'declaration' ? id : review),
    }
    this.world
      .get(Chats)
      .post(group, { ...noticeOf(key, about, { actor_id: me.id, ...params }), actor_name: fullName(me) })
  }

  /**
   * Versions are appended in order, so the last match is the newest. They are counted for each
   * person: two people reporting the same shop and day each begin at version 1.
   */
  private newestOf = (personId: string, { shop_id, business_date }: Body): Declaration | undefined =>
    this.all
      .filter(({ person, body }) => person.id === personId && body.shop_id === shop_id)
      .findLast(({ body }) => body.business_date === business_date)

  private isSuperseded = (declaration: Declaration): boolean =>
    this.newestOf(declaration.person.id, declaration.body) !== declaration

  /**
   * Looks among the stored counts first, where a total of 1250 rupees becomes 125000 paise. If the
   * count is not there, the sum comes from an earlier report that named the same count for the
   * same day.
   */
  private countedIn(id: string, day: IsoDay): number {
    const count = this.world.get(CashCounts).receipts.find((one) => one.id === id && one.business_date === day)
    if (count) return Number(count.total_rupees) * 100
    const isNamed = ({ body }: Declaration) => body.cash_count_receipt_id === id && body.business_date === day
    return this.all.find(isNamed)?.counted ?? refuse(422, 'No such count of this day')
  }

  /**
   * An arrow function, so that it can be handed to `map` without losing `this`. The body is spread
   * first, so an `id` or `version` that the client sent along gives way to the server's own.
   */
  private receiptOf = (declaration: Declaration): Fields => {
    const { id, groupId, person, version, recordedAt, body, counted, review } = declaration
    // Only cash expenses lower the net cash: 500000 received, less 20000 spent in cash and 450000
    // handed over, leaves 30000 paise. What was paid otherwise is shown beside it.
    const spent = spentOf(body)
    return {
      ...body,
      id,
      group_id: groupId,
      actor_id: person.id,
      actor_role: person.role,
      actor_name: fullName(person),
      version,
      superseded: this.isSuperseded(declaration),
      expenses: body.expenses.map((expense) => ({ ...expense, status: 'claimed_not_posted' })),
      cash_expense_paise: spent.cash,
      non_cash_expense_paise: spent.otherwise,
      counted_cash_paise: counted,
      net_reported_cash_paise: body.cash_received_paise - spent.cash - body.handed_over_paise,
      reconciliation: { ...this.compared(body), expenses: this.bookedOn(body) },
      review: review ?? { state: 'submitted' },
      financial_effect: 'none',
      recorded_at: recordedAt,
    }
  }

  /**
   * For the notices: how the comparison came out and why it may be waiting, but none of the
   * differences in paise.
   */
  private comparedInShort({ body }: Declaration): Fields {
    const { status, match_scope, pending_reason } = this.compared(body)
    return {
      reconciliation_status: status,
      ...(match_scope !== undefined && { match_scope }),
      ...(pending_reason !== undefined && { pending_reason }),
    }
  }

  /** What the books hold of that day's expenses, whoever has written them. */
  private bookedOn({ shop_id, business_date }: Body): Fields {
    const booked = this.world.get(Expenses).ofDay(shop_id, business_date)
    return {
      recorded_expense_paise: sum(booked.map(({ amount }) => toPaise(amount))),
      recorded_expense_count: booked.length,
    }
  }

  /** Anew at each reading: a sheet may be entered or approved after the report. */
  private compared({ shop_id, business_date, cash_received_paise: cash, digital_total_paise: digital }: Body): Fields {
    const sheets = this.world
      .get(DailySales)
      .all.filter(({ shopId, day }) => shopId === shop_id && day === business_date)
      .filter(({ status }) => status === 'approved' || status === 'pending')
    // Only approved and pending sheets count, so a day with nothing but sheets of another status
    // is treated as having none.
    if (sheets.length === 0) return { status: 'pending', pending_reason: 'no_sheet' }
    // One pending sheet holds up the whole comparison, even if the others are approved, because
    // the day's sum may still change.
    if (sheets.some(({ status }) => status === 'pending')) {
      return { status: 'pending', pending_reason: 'sheet_pending_approval' }
    }
    // Added up in rupees first and rounded once at the end: 0.1 + 0.2 gives slightly more than
    // 0.3, which still becomes 30 paise.
    const paise = (amounts: readonly number[]) => Math.round(sum(amounts) * 100)
    // Credit was sold but not received, so it is taken off: 1000 with 150 on credit is 85000
    // paise.
    const received = paise(sheets.map(({ amount, credit }) => amount - credit))
    // Negative when the report is below the sheets: 50000 in cash and 34000 digital against 85000
    // give -1000, which is 10 rupees too little.
    const total_diff_paise = cash + digital - received
    const common = {
      sheet_received_paise: received,
      sheet_credit_paise: paise(sheets.map(({ credit }) => credit)),
      total_diff_paise,
    }
    // A single sheet without a split makes cash and digital impossible to compare for the day.
    // Only the totals are then held against each other, and `match_scope` says so.
    if (!sheets.every(({ isSplit }) => isSplit)) {
      const match = { status: 'total_match_split_unavailable', match_scope: 'total_only' }
      return { ...common, ...(total_diff_paise === 0 ? match : { status: 'mismatch' }), split_status: 'unavailable' }
    }
    const [sheetCash, sheetDigital] = [
      paise(sheets.map((sheet) => paidOf(sheet).cash)),
      // A report counts what came by card as digital, too.
      paise(sheets.map((sheet) => paidOf(sheet).upi + (sheet.paid?.card ?? 0))),
    ]
    // Both parts must fit. With 100 too little in cash and 100 too much digital, the total
    // difference is 0, yet this is a mismatch.
    const isMatch = cash === sheetCash && digital === sheetDigital
    return {
      ...common,
      ...(isMatch ? { status: 'match', match_scope: 'total_and_split' } : { status: 'mismatch' }),
      split_status: 'compared',
      sheet_cash_paise: sheetCash,
      sheet_digital_paise: sheetDigital,
      cash_diff_paise: cash - sheetCash,
      digital_diff_paise: digital - sheetDigital,
    }
  }
}

const sum = (amounts: readonly number[]) => amounts.reduce((all, one) => all + one, 0)
const amountsOf = (paid: readonly Paid[]) => paid.map(({ amount_paise }) => amount_paise)

/**
 * Whatever is not marked `cash` falls into `otherwise`, since it is the rest of the total; no list
 * of other payment methods has to be kept up.
 */
function spentOf({ expenses }: Body) {
  const cash = sum(amountsOf(expenses.filter(({ payment_method }) => payment_method === 'cash')))
  return { cash, otherwise: sum(amountsOf(expenses)) - cash }
}

/**
 * The lists are tested before `amountsOf` goes through them. Amounts may be 0 but not negative or
 * broken, and being whole paise they can be compared exactly: digital payments of 20000 and 14000
 * need a `digital_total_paise` of 34000.
 */
function isWhole(body: Body): boolean {
  const { client_declaration_id: id, digital, expenses, cash_received_paise, handed_over_paise } = body
  if (typeof id !== 'string' || !Array.isArray(digital) || !Array.isArray(expenses)) return false
  const amounts = [cash_received_paise, handed_over_paise, ...amountsOf(digital), ...amountsOf(expenses)]
  const isMoney = amounts.every((amount) => Number.isInteger(amount) && amount >= 0)
  return isMoney && sum(amountsOf(digital)) === body.digital_total_paise
}

/** Those of the fields that have a value. */
const only = (fields: Fields, keys: readonly string[]): Fields =>
  Object.fromEntries(keys.flatMap((key) => (fields[key] === null ? [] : [[key, fields[key]]])))
