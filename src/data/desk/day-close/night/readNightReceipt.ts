import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import { NightDraft, type NightPairs } from './NightDraft.ts'
import { nightNeeds } from './NightFailure.ts'
import type { NightScope } from './NightScope.ts'

/** One expense of the night, under the id by which a photo can prove it. */
export interface NightExpenseEntry {
  readonly id: string
  readonly label: string
  readonly nightItemId: string
}

/** A night's form that the server holds, checked line by line. */
export interface NightReceipt {
  /** The record of the day that holds it. */
  readonly closingRecordId: string
  /** Each change of a night makes another one. */
  readonly version: string
  readonly shopId: string
  readonly businessDay: string
  readonly formValues: JsonObject
  readonly expenseEntries: readonly NightExpenseEntry[]
}

/** A night that somebody else has written down. Only he can prove it, but others may close his day. */
export interface OthersNight {
  readonly actorId: string
  readonly recordId: string
  /** In rupees. */
  readonly expenses: number
}

/** Finer than a paisa: only what sums of fractions can't hold exactly. */
const CLOSE_ENOUGH = 0.000_001

/** "held" for what is no recorded night under that hash, "changed" where its parts disagree. */
export function readNightReceipt(day: JsonObject, scope: NightScope, hash: string, draft?: NightDraft): NightReceipt {
  const receipt = day.guarded_night_receipt
  nightNeeds(isJsonObject(receipt) && isUuid(receipt.actor_id), 'held')
  nightNeeds(receipt.actor_id === scope.userId, 'others')
  const values = (draft ?? draftFromDay(day)).formValues()
  const expected = {
    mode: 'immutable_night_input_v1',
    state: 'immutable_input_recorded',
    financial_status: 'not_approved',
    business_day: scope.businessDay,
    day_id: day.id,
    input_sha256: hash,
  }
  nightNeeds(
    Object.entries(expected).every(([name, value]) => receipt[name] === value),
    'held',
  )
  const { item_id: itemId, closing_record_id: closingRecordId, version, expense_entries: entries } = receipt
  nightNeeds(isUuid(itemId) && isUuid(closingRecordId), 'held')
  nightNeeds(Number.isInteger(version) && (version as number) >= 1 && Array.isArray(entries), 'held')

  const item = itemOf(day, itemId)
  nightNeeds(item !== undefined && item.item_type_code === 'night_cash' && item.version === version, 'changed')
  nightNeeds(item.ref_table === 'day_closing_records' && item.ref_id === closingRecordId, 'changed')
  const formValues = item.form_values
  nightNeeds(isJsonObject(formValues) && formValues.computed_by === 'server', 'changed')
  for (const section of ['denominations', 'upi', 'expenses'] as const) {
    nightNeeds(holdsAll(formValues[section], values[section]), 'changed')
  }
  const cash = values.denominations.map(([note, count]) => [note, Number(note) * count] as const)
  const totals = { cash_total: cash, upi_total: values.upi, expense_total: values.expenses }
  for (const [name, pairs] of Object.entries(totals)) {
    const total = formValues[name]
    nightNeeds(typeof total === 'number' && Math.abs(total - sumOf(pairs)) <= CLOSE_ENOUGH, 'changed')
  }
  const { shopId, businessDay } = scope
  const expenseEntries = readExpenses(entries, itemId, values.expenses)
  return { closingRecordId, version: `${itemId}/${version}`, shopId, businessDay, formValues, expenseEntries }
}

export function readOthersNight(day: JsonObject): OthersNight | undefined {
  const receipt = day.guarded_night_receipt
  const item = isJsonObject(receipt) ? itemOf(day, receipt.item_id) : undefined
  if (!isJsonObject(receipt) || !isJsonObject(item?.form_values)) return undefined
  const { actor_id: actorId, closing_record_id: recordId } = receipt
  const { expense_total: expenses } = item.form_values
  return isUuid(actorId) && isUuid(recordId) && typeof expenses === 'number'
    ? { actorId, recordId, expenses }
    : undefined
}

const sumOf = (pairs: NightPairs) => pairs.reduce((sum, [, value]) => sum + value, 0)

function holdsAll(section: unknown, pairs: NightPairs): boolean {
  if (!isJsonObject(section) || Object.keys(section).length !== pairs.length) return false
  return pairs.every(([name, value]) => Object.hasOwn(section, name) && section[name] === value)
}

function readExpenses(entries: readonly unknown[], itemId: string, declared: NightPairs): NightExpenseEntry[] {
  const amounts = new Map(declared)
  nightNeeds(entries.length === amounts.size, 'changed')
  return entries.map((entry) => {
    nightNeeds(isJsonObject(entry) && entry.night_item_id === itemId, 'changed')
    const { id, label, declared_amount: amount } = entry
    nightNeeds(typeof id === 'string' && isSha256(id) && typeof label === 'string', 'changed')
    nightNeeds(typeof amount === 'number' && amounts.get(label) === amount, 'changed')
    // Each of them counts once.
    amounts.delete(label)
    return { id, label, nightItemId: itemId }
  })
}

/** The only item with that id; two of them tell nothing. */
function itemOf({ items }: JsonObject, id: unknown): JsonObject | undefined {
  const found = (Array.isArray(items) ? items : []).filter((one) => isJsonObject(one) && one.id === id)
  return found.length === 1 ? found[0] : undefined
}

/** The form that must have made the stored night, for whoever hasn't got it any more. */
function draftFromDay(day: JsonObject): NightDraft {
  const receipt = day.guarded_night_receipt
  const stored = isJsonObject(receipt) ? itemOf(day, receipt.item_id)?.form_values : undefined
  nightNeeds(isJsonObject(stored), 'held')
  const { denominations, upi, expenses } = stored
  nightNeeds(isJsonObject(denominations) && isJsonObject(upi) && isJsonObject(expenses), 'held')
  const notes = Object.entries(denominations)
  nightNeeds(
    notes.every(([note, count]) => NIGHT_NOTES.some((one) => String(one) === note) && Number.isInteger(count)),
    'held',
  )
  return new NightDraft({
    noteCounts: Object.fromEntries(notes.map(([note, count]) => [note, String(count)])),
    upiRows: rowsOf(upi),
    expenseRows: rowsOf(expenses),
    counted: true,
    upiNone: Object.keys(upi).length === 0,
    expensesNone: false,
  })
}

/** A stored section, back in the form's rows. */
export const rowsOf = (section: JsonObject) =>
  Object.entries(section).map(([label, amount]) => ({ label, amount: String(amount) }))
