/*
 * Answers how a shop's day stands and takes in the count of its night. A post is checked for role,
 * day, shop, form and a day not yet closed before NightForms adds a version; then the record's
 * revision moves on, and the same answer as for a read is built from the latest version. The form
 * is kept letter for letter beside its parsed figures, because the receipt hashes it.
 */
import { sha256 } from '#core/ids/sha256.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import { isRupees, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { areNotes, NIGHT_NOTES } from '../cash/notes.ts'
import { DayCloses } from '../day-close/DayCloses.ts'
import { demoId } from '../demo.ts'
import { Shops } from '../shops/Shops.ts'
import { type NightForm, NightForms, type NightSections } from './NightForms.ts'
import { Revisions } from './Revisions.ts'

const DAY = '/api/sales/day-close'
const GUARDED = { mode: 'immutable_night_input_v1', financial_status: 'not_approved' }

/** How a day stands on its way to being closed, and the count of its night. */
export default area((api, world) => {
  const nights = world.get(NightForms)

  const answer = async (shopId: string, day: string) => {
    const night = nights.latest(shopId, day)
    const isClosed = world.get(DayCloses).isClosed(shopId, day)
    // Closed wins over submitted. Without a night, the form is listed as missing and can_close is
    // false.
    const status = isClosed ? 'closed' : night ? 'submitted' : 'not_started'
    return Response.json({
      success: true,
      status,
      can_close: !isClosed && night !== undefined,
      missing: night ? [] : [{ name: 'Night form' }],
      reopen_count: 0,
      guarded_night: { ...GUARDED, supported: true },
      day: {
        id: demoId(`day ${shopId} ${day}`),
        shop_id: shopId,
        business_date: day,
        status,
        expected: [{ item_type_code: 'night_cash', kind: 'form' }],
        items: night ? [itemOf(night)] : [],
        ...(night && { guarded_night_receipt: await receiptOf(night) }),
      },
    })
  }

  api.get(DAY, (c) => {
    const { shop_id, date } = c.req.query()
    return answer(world.get(Shops).of(world.who(c), shop_id).id, readIsoDay(date) ?? refuse(400, 'date is missing'))
  })

  /** Every call makes a new version. */
  api.post(`${DAY}/item`, async (c) => {
    const me = world.who(c)
    mayOnly(me, ['manager', 'admin', 'owner'], 'write down a night')
    // Taken as text first, since textUnder needs the letters as they came.
    const body = await c.req.text()
    const fields = JSON.parse(body)
    const day = readIsoDay(fields.date) ?? refuse(400, 'date is missing')
    const shopId = world.get(Shops).of(me, textOf(fields, 'shop_id')).id
    if (fields.item_type_code !== 'night_cash' || !isNight(fields.form_values)) refuse(422, 'This is no night form')
    if (world.get(DayCloses).isClosed(shopId, day)) refuse(422, 'The day is closed')
    const { id } = nights.add({ shopId, day, actorId: me.id, text: textUnder('form_values', body) })
    // Its figures need sources anew.
    world.get(Revisions).reread(id)
    return answer(shopId, day)
  })

  // The digest is over the stored text, so the same values in another order or spacing give
  // another one. The day's id is made from the same name as in the answer, so the two agree.
  const receiptOf = async (night: NightForm) => ({
    ...GUARDED,
    state: 'immutable_input_recorded',
    actor_id: night.actorId,
    business_day: night.day,
    day_id: demoId(`day ${night.shopId} ${night.day}`),
    input_sha256: await sha256(night.text),
    item_id: night.itemId,
    closing_record_id: night.id,
    version: night.version,
    expense_entries: night.expenses.map(({ itemId, entryId, label, amount }) => ({
      id: entryId,
      night_item_id: itemId,
      label,
      declared_amount: amount,
    })),
  })
})

/**
 * The computed totals are spread after the form's own values and replace those sent under the same
 * names.
 */
const itemOf = ({ itemId, id, version, text, figures }: NightForm) => ({
  id: itemId,
  item_type_code: 'night_cash',
  ref_table: 'day_closing_records',
  ref_id: id,
  version,
  form_values: { ...JSON.parse(text), ...figures, computed_by: 'server' },
})

function isNight(form: NightSections | undefined): boolean {
  // The defaults stand in for absent sections, and the test below also refuses null ones. Empty
  // objects for upi and expenses pass, as there is no amount in them to fail.
  const { denominations = undefined, upi = undefined, expenses = undefined } = form ?? {}
  if (!denominations || !upi || !expenses) return false
  return (
    areNotes(denominations, NIGHT_NOTES) &&
    [...Object.values(upi), ...Object.values(expenses)].every((one) => isRupees(one, 0))
  )
}

/** The object under that key as it was written: read and written again, its members would stand in another order. */
function textUnder(key: string, json: string): string {
  // JSON.parse puts keys such as 500 and 100 in ascending order, however they were written, so the
  // text is cut out instead.
  const start = json.indexOf('{', json.indexOf(`"${key}"`))
  let depth = 0
  // Whole strings are matched first, so a brace inside a label doesn't count. For {"upi":{}} the
  // depth goes 1, 2, 1, 0, and the text up to that last brace is returned.
  for (const { 0: part, index } of json.slice(start).matchAll(/"(?:[^"\\]|\\.)*"|[{}]/g)) {
    depth += part === '{' ? 1 : part === '}' ? -1 : 0
    if (depth === 0) return json.slice(start, start + index + 1)
  }
  return refuse(400, 'The body is no JSON object')
}
