/*
 * Serves the suppliers of a firm: list, details, changes, bank accounts, ledger and payments.
 * Suppliers holds the records, and a payment booked there is also taken out of the payer's cash or
 * out of the bank. Taking a payment back undoes it in all three places. Reading a supplier needs a
 * sign-in, while changing one or paying him goes through `manager` first.
 */
import { done, fieldsOf, isRupees, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { BankAccounts } from '../banks/BankAccounts.ts'
import { CashBook } from '../cash/CashBook.ts'
import { manager } from '../people/rights.ts'
import { isCash, type Supplier, Suppliers } from './Suppliers.ts'

type Fields = Readonly<Record<string, unknown>>

/** What a form may write. The sums come from the ledger. */
const WRITTEN = [
  'name',
  'contact_person',
  'email',
  'phone',
  'address',
  'city',
  'tax_id',
  'credit_limit',
  'payment_terms',
  'is_active',
]

export default area((api, world) => {
  const suppliers = world.get(Suppliers)
  const now = () => world.clock.now().toISOString()
  // A supplier of another firm gets the same 404 as one that does not exist.
  const known = (tenantId: string, id: string | undefined): Supplier =>
    suppliers.of(tenantId, id) ?? refuse(404, { code: 'vendor_not_found', error: 'No such supplier' })

  api.get('/api/finance/vendors', (c) => {
    const { tenantId } = world.who(c)
    const all = suppliers.all.filter((one) => one.tenant_id === tenantId).map(suppliers.toJson)
    // An inactive supplier stays in the list as long as his balance is not zero, whether he is
    // owed money or owes it. `include_inactive=true` brings in the rest.
    const isWanted = (one: (typeof all)[number]) =>
      one.is_active || one.outstanding_balance !== 0 || c.req.query('include_inactive') === 'true'
    return done({ vendors: all.filter(isWanted) })
  })

  api.post('/api/finance/vendors', async (c) => {
    const { tenantId } = manager(world.who(c))
    const fields = await fieldsOf(c)
    if (!textOf(fields, 'name')) refuse(400, 'A supplier needs a name')
    const made = { id: crypto.randomUUID(), tenant_id: tenantId, bank_accounts: [], created_at: now() }
    // The order of the spreads matters: the form may replace the default name and `is_active`. It
    // cannot touch id, firm or bank accounts, since `writtenIn` lets only the listed keys through.
    const supplier = { name: '', is_active: true, ...made, ...writtenIn(fields), updated_at: now() }
    return done(suppliers.toJson(suppliers.put(supplier)), undefined, 201)
  })

  api.get('/api/finance/vendors/:id', (c) => done(suppliers.toJson(known(world.who(c).tenantId, c.req.param('id')))))

  api.put('/api/finance/vendors/:id', async (c) => {
    const supplier = known(manager(world.who(c)).tenantId, c.req.param('id'))
    const changed = { ...supplier, ...writtenIn(await fieldsOf(c)), updated_at: now() }
    return done(suppliers.toJson(suppliers.put(changed)))
  })

  api.post('/api/finance/vendors/:id/bank-accounts', async (c) => {
    const supplier = known(manager(world.who(c)).tenantId, c.req.param('id'))
    const fields = await fieldsOf(c)
    // The keys are tried in this order, and the first empty one ends the request with its name in
    // the message.
    const [bank_name, account_number, account_holder] = ['bank_name', 'account_number', 'account_holder'].map(
      (key) => textOf(fields, key) || refuse(400, `${key} is missing`),
    ) as [string, string, string]
    const branch = textOf(fields, 'branch_code')
    const account = {
      id: crypto.randomUUID(),
      bank_name,
      account_number,
      account_holder,
      ...(branch && { branch_code: branch }),
      is_default: fields.is_default === true,
      created_at: now(),
    }
    suppliers.put({ ...supplier, bank_accounts: [...supplier.bank_accounts, account] })
    return done(account, undefined, 201)
  })

  api.get('/api/finance/vendors/:id/transactions', (c) => {
    const me = world.who(c)
    if (me.role === 'executive') refuse(403, 'Not for this role')
    const { id } = known(me.tenantId, c.req.param('id'))
    const [page, limit] = [Number(c.req.query('page') ?? 1), Number(c.req.query('limit') ?? 20)]
    // Pages count from 1: page 2 with a limit of 20 shows entries 20 to 39 of the ledger, which
    // has the newest first.
    const shown = suppliers.ledgerOf(id).slice((page - 1) * limit, page * limit)
    return done({ transactions: shown.map(suppliers.entryToJson) })
  })

  api.post('/api/finance/vendors/transactions', async (c) => {
    const me = manager(world.who(c))
    const fields = await fieldsOf(c)
    const id = textOf(fields, 'client_request_id')
    // What makes two requests the same. The times are left out, as they differ with each attempt;
    // firm and author are in, so the id sent by somebody else is a conflict. The amount is only
    // converted here, and whether it is valid is checked further down on the raw field.
    const content = {
      tenant_id: me.tenantId,
      vendor_id: textOf(fields, 'vendor_id'),
      transaction_type: 'payment',
      amount: Number(fields.amount),
      payment_method: textOf(fields, 'payment_method'),
      reference_no: textOf(fields, 'reference_no'),
      description: textOf(fields, 'description'),
      created_by: me.id,
    }
    // First of all: a repeat of what is booked must not be refused, whatever has changed since.
    if (suppliers.removed.has(id)) refuse(409, { code: 'client_request_removed' })
    // From here to `book` nothing is awaited, so two equal requests sent at once cannot both miss
    // each other: the second finds what the first has booked.
    const booked = suppliers.entries.find((entry) => entry.id === id)
    if (booked) {
      const isSame = Object.entries(content).every(([key, value]) => booked[key] === value)
      return isSame ? done(suppliers.entryToJson(booked)) : refuse(409, { code: 'client_request_conflict' })
    }
    known(me.tenantId, content.vendor_id)
    // This looks at the field as it was sent, not at the converted number, so the text '5' is
    // refused although `content.amount` is 5.
    if (!id || !isRupees(fields.amount)) refuse(400, { code: 'vendor_transaction_invalid' })
    const at = now()
    const payment = suppliers.book({ id, ...content, created_at: at, transaction_date: at })
    // Cash leaves the hands of the person who enters the payment. Every other way of paying is a
    // withdrawal from the firm's bank. Both records carry the payment's id, by which the removal
    // below asks for them.
    if (isCash(payment)) {
      world.get(CashBook).take(me, content.amount, suppliers.cashFor(payment))
    } else {
      world.get(BankAccounts).settle(me.tenantId, {
        type: 'withdrawal',
        amount: content.amount,
        description: suppliers.nameOf(payment),
        reference: content.reference_no || null,
        about: { type: 'vendor_transaction', id },
        createdBy: me.id,
      })
    }
    return done(suppliers.entryToJson(payment))
  })

  /** `{ id }`: a payment is taken back, as by support. */
  api.post('/standin/payment/remove', async (c) => {
    const id = textOf(await fieldsOf(c), 'id')
    suppliers.takeBack(id)
    // Both books are asked, since the request brings only an id and not how the payment was made.
    world.get(CashBook).giveBack(id)
    world.get(BankAccounts).takeBack(id)
    return Response.json({})
  })
})

/** A key that is missing changes nothing. */
const writtenIn = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([key]) => WRITTEN.includes(key)))
