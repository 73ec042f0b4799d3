/*
 * Registers the routes that take a cash deposit from its photo to a decision. The photo is
 * uploaded first and answered with a URL, which the client then sends back as `receipt_photo_url`
 * with the deposit itself. A submission is checked as a whole before it reaches `CashDeposits`,
 * the store that listing and deciding read as well. Those three steps share one answer shape,
 * `json`. What somebody may see or decide depends on his role and on his `shopIds`.
 */
import { displaySize, probePage } from '#core/photos/imageHeader.ts'
import { done, fieldsOf, isRupees, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { BankAccounts } from '../banks/BankAccounts.ts'
import { Pictures } from '../media/Pictures.ts'
import { fullName } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { type CashDeposit, CashDeposits, receiptUrl } from './CashDeposits.ts'
import { personJson } from './cashJson.ts'
import { areNotes, NOTES } from './notes.ts'

const CASH = '/api/finance/cash'
const DECIDE = ['owner', 'admin', 'manager'] as const
/**
 * Seeing goes one role further than deciding: an assistant manager gets the deposits of his shops
 * listed, but he is not among `DECIDE`.
 */
const SEE = [...DECIDE, 'assistant_manager']

/** Cash that is taken to the bank, from the photo of its slip to the approval. */
export default area((api, world) => {
  const deposits = world.get(CashDeposits)
  const banks = world.get(BankAccounts)
  // The counted notes are spread into `notes_500` down to `notes_10`, with 0 for a note that was
  // not counted, while plain `notes` is the remark. The approval fields stay null for a rejected
  // deposit, even if it has a `decidedAt`.
  const json = (deposit: CashDeposit) => ({
    id: deposit.id,
    user_id: deposit.person.id,
    user_name: fullName(deposit.person),
    shop_id: deposit.shopId,
    shop_name: world.get(Shops).withId(deposit.shopId)?.name ?? '',
    total_amount: deposit.amount,
    ...Object.fromEntries(NOTES.map((note) => [`notes_${note}`, deposit.notes[note] ?? 0])),
    bank_account_id: deposit.accountId,
    bank_account_name: banks.all.find(({ id }) => id === deposit.accountId)?.bankName ?? '',
    bank_slip_number: deposit.slipNumber,
    deposit_date: deposit.date,
    receipt_photo_url: deposit.photoUrl,
    notes: deposit.remark,
    status: deposit.status,
    amount_source: deposit.source,
    approved_at: deposit.status === 'approved' ? (deposit.decidedAt?.toISOString() ?? null) : null,
    approved_by_id: deposit.status === 'approved' ? (deposit.decidedBy?.id ?? null) : null,
    rejection_reason: deposit.reason,
    created_at: deposit.createdAt.toISOString(),
    user: personJson(deposit.person),
  })

  api.post(`${CASH}/upload-receipt`, async (c) => {
    const me = world.who(c)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const file = form.get('receipt')
    if (!(file instanceof Blob)) refuse(400, 'receipt is missing')
    const bytes = new Uint8Array(await file.arrayBuffer())
    // The bytes decide whether this is a photo; `file.type` is only what the client says of it.
    const photo = probePage(bytes) ?? refuse(422, 'This is no photo')
    const picture = { mime: file.type || 'image/jpeg', ...displaySize(photo), bytes: async () => bytes }
    return done({ receipt_url: receiptUrl(world.get(Pictures).add(me.tenantId, picture)) })
  })

  api.post(`${CASH}/submit`, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    // A note that was not sent counts as 0. The cast checks nothing: odd input can make `sum` NaN,
    // and it is `areNotes` that turns such input down.
    const notes = Object.fromEntries(NOTES.map((note) => [note, (fields[`notes_${note}`] ?? 0) as number]))
    const { total_amount: amount, amount_source: source } = fields
    const sum = NOTES.reduce((all, note) => all + note * notes[note]!, 0)
    const accountId = textOf(fields, 'bank_account_id')
    const [slipNumber, photoUrl] = [textOf(fields, 'bank_slip_number'), textOf(fields, 'receipt_photo_url')]
    // Counted cash must add up: 3 x 500 and 2 x 100 need an amount of 1700, with less than half a
    // paisa of leeway for fractions. An amount read from a receipt comes without notes, but with
    // account, slip number and photo. `isRupees` stands first because the subtraction needs a
    // number.
    const isWhole =
      isRupees(amount) &&
      areNotes(notes, NOTES) &&
      (source === 'counted'
        ? Math.abs(sum - amount) < 0.005
        : source === 'receipt' && sum === 0 && accountId && slipNumber && photoUrl)
    if (!isWhole) refuse(422, 'The amount and its notes do not fit')
    // Counted cash may come without an account, so only a named one is looked up.
    if (accountId && !banks.withId(me, accountId).isActive) refuse(422, 'This account is closed')
    // The argument is built before `add` runs, so a missing `deposit_date` refuses the request and
    // stores nothing.
    const deposit = deposits.add({
      person: me,
      shopId: world.get(Shops).of(me, textOf(fields, 'shop_id')).id,
      amount,
      source: String(source),
      notes,
      accountId: accountId || null,
      slipNumber: slipNumber || null,
      date: textOf(fields, 'deposit_date') || refuse(422, 'deposit_date is missing'),
      photoUrl: photoUrl || null,
      remark: textOf(fields, 'notes') || null,
    })
    return done({ submission: json(deposit) }, undefined, 201)
  })

  api.get(`${CASH}/submissions`, (c) => {
    const me = world.who(c)
    const { shop_id: shopId, user_id: userId, status, limit = '50' } = c.req.query()
    // The first condition is the right to see, and the others only narrow it. A salesman who asks
    // for another `user_id` therefore gets an empty list.
    const found = deposits.all.filter(
      (one) =>
        (SEE.includes(me.role) ? me.shopIds.includes(one.shopId) : one.person === me) &&
        (!shopId || one.shopId === shopId) &&
        (!userId || one.person.id === userId) &&
        (!status || one.status === status),
    )
    return done({ submissions: found.slice(0, Number(limit)).map(json) })
  })

  for (const decision of ['approve', 'reject'] as const) {
    api.post(`${CASH}/submissions/:id/${decision}`, async (c) => {
      const me = world.who(c)
      mayOnly(me, DECIDE, `${decision} deposits`)
      // A deposit of a shop that is not his is answered with the same 404 as one that does not
      // exist.
      const isIt = (one: CashDeposit) => one.id === c.req.param('id') && me.shopIds.includes(one.shopId)
      const deposit = deposits.all.find(isIt) ?? refuse(404, 'Deposit not found')
      if (decision === 'approve') return done(json(deposits.decide(deposit, me)))
      // The body is read only after the deposit is found, so an unknown id gives 404 even when the
      // reason is missing, too.
      const reason = textOf(await fieldsOf(c), 'rejection_reason') || refuse(400, 'A reason is needed')
      return done(json(deposits.decide(deposit, me, reason)))
    })
  }
})
