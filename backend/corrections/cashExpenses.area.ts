/*
 * Books the expense total of a night as one cash expense, once the chat answer that proves it has
 * been confirmed. DaySources checks the caller, the answer and the revision and yields the receipt
 * id; the code here then checks category and night, books, and keeps its own receipt under the
 * night's id. That receipt stops a second booking.
 */
import { toPaise } from '#core/money/rupees.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { demoId } from '../demo.ts'
import { bookExpense } from '../expenses/bookExpense.ts'
import { Expenses } from '../expenses/Expenses.ts'
import { DaySources } from './DaySources.ts'
import { NightForms } from './NightForms.ts'

/** The receipts, by the night whose expenses were booked. */
class BookedNights {
  readonly all = new Map<string, Readonly<Record<string, unknown>>>()
}

export default area((api, world) => {
  const sources = world.get(DaySources)
  const booked = world.get(BookedNights).all

  /** What was spent in a night leaves the cash of whoever has proven it, once. */
  api.post('/api/sales/smart-sale/correction-day-source-replies/:reply/consume-cash-expense/:category', (c) => {
    const { me, group, reply, headers, data, receiptId } = sources.reply(c)
    const { target, revision, amount } = data
    // There is a receipt id only when the answer was confirmed and its amount still equals the
    // figure.
    const confirmation_id = receiptId ?? refuse(422, 'The source is not confirmed')
    const category = world
      .get(Expenses)
      .categories.find(({ id, tenant_id }) => id === c.req.param('category') && tenant_id === me.tenantId)
    const night = world.get(NightForms).known(target.record_id)
    if (!category?.is_active || !night || target.field !== 'expense_total') refuse(422, 'This can’t be booked')
    const before = booked.get(night.id)
    if (before) {
      // A repeat with the same answer, revision and category gets the stored receipt back, so a
      // retried request books no second expense. Another one for this night gets 409, even after a
      // new version of it, since versions share the id.
      const isSame =
        before.reply_id === reply.id && before.reply_revision === revision && before.category_id === category.id
      return isSame ? Response.json({ data: before }, { headers }) : refuse(409, 'This night is booked')
    }
    const business_day = target.business_day as IsoDay
    const expense = bookExpense(world, me, {
      shop_id: night.shopId,
      category_id: category.id,
      amount,
      description: 'Raat ka kharcha',
      expense_date: utcMidnight(business_day),
      payment_method: 'cash',
      notes: '',
    })
    // Undefined when the night lists no expenses; the two ids below then drop out of the JSON.
    const [item] = night.expenses
    const receipt = {
      id: demoId(`booked ${reply.id}`),
      expense_id: expense.id,
      confirmation_id,
      group_id: group.id,
      shop_id: night.shopId,
      business_day,
      reply_id: reply.id,
      reply_revision: revision,
      night_item_id: item?.itemId,
      night_entry_id: item?.entryId,
      amount_cents: toPaise(amount),
      category_id: category.id,
      state: 'source_bound_cash_expense_committed',
      finance_status: 'not_closed',
    }
    booked.set(night.id, receipt)
    return Response.json({ data: receipt }, { headers })
  })
})
