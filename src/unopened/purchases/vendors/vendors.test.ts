/*
 * Drives `VendorFormState` without its page, by typing through `change` and calling `save`. The
 * first test needs no sign-in, since refused input must not reach the server. The others sign in
 * and work against a backend whose suppliers they read and alter directly, which lets them play
 * the colleague who changes a record while the form is open.
 */
import { expect, test } from 'vitest'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { VendorFormState } from './VendorFormState.ts'

test.each([
  [{ name: ' ' }, { name: 'Godam name is required' }],
  [{ phone: '' }, { phone: 'Phone number is required' }],
  [{ phone: '987654321' }, { phone: 'Please enter a valid phone number' }],
  [{ email: 'x' }, { email: 'Please enter a valid email' }],
  [{ credit_limit: '-1' }, { credit_limit: 'Credit limit cannot be negative' }],
  [{ credit_limit: '1250,50' }, { credit_limit: 'Please enter a valid amount' }],
])('the older form refuses %j', async (change, errors) => {
  const { app, sent } = testApp()
  const form = new VendorFormState(app, undefined)
  // The case is laid over values that pass every rule, so exactly one message is expected. "98765
  // 4321" has ten characters with its space and is long enough.
  for (const [field, text] of Object.entries({ name: 'Om', phone: '98765 4321', ...change })) {
    form.change(field as 'name', text)
  }
  expect([await form.save(), form.errors, sent]).toEqual(['wrong', errors, []])
})

test('a second firm of one name is added with the phone number that was asked for, also when it stood there', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world } = phone
  const suppliers = world.get(Suppliers)
  // The firm already there has the same name but no phone number.
  suppliers.put({ ...suppliers.all[0]!, id: 'first', name: 'State Depot', phone: '' })
  const form = new VendorFormState(app, undefined)
  form.change('name', 'State Depot')
  form.change('phone', '9876543210')
  // Saving twice without touching the phone number is refused twice: repeating alone does not make
  // it another firm.
  expect([await form.save(), await form.save()]).toEqual([undefined, undefined])
  // The number ends up as it was, but it was changed after the refusal, and that is what counts.
  form.change('phone', '')
  form.change('phone', '9876543210')
  expect(await form.save()).toBe('saved')
  // Entered once more, he is there.
  const again = new VendorFormState(app, undefined)
  // A new form knows nothing of the earlier answer. Name and number now match the supplier just
  // added, so it ends as saved and the count stays at 2.
  again.change('name', 'State Depot')
  again.change('phone', '9876543210')
  expect(await again.save()).toBe('saved')
  expect(suppliers.all.filter(({ name }) => name === 'State Depot')).toHaveLength(2)
})

test('a credit limit keeps its paise while something else is changed, and may be typed with commas', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world } = phone
  const suppliers = world.get(Suppliers)
  const supplier = suppliers.all[0]!
  // A function, because the limit has to be read afresh after each save.
  const limit = () => suppliers.all.find(({ id }) => id === supplier.id)!.credit_limit
  suppliers.put({ ...supplier, credit_limit: 1250.5 })
  const { data: seen } = await app.get(VendorService).getVendorDetails(supplier.id)
  // The last value is the limit expected on the server. In the first case 1250.5 goes through the
  // form as text and must come back unchanged.
  for (const [field, text, left] of [
    ['address', 'New road', 1250.5],
    ['credit_limit', '5,00,000', 500_000],
  ] as const) {
    const form = new VendorFormState(app, seen)
    form.change(field, text)
    expect([await form.save(), limit()]).toEqual(['saved', left])
  }
})

test('a changed phone number leaves what a colleague has changed of the supplier meanwhile', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world } = phone
  const suppliers = world.get(Suppliers)
  const supplier = suppliers.all[0]!
  const { id } = supplier
  const { data: seen } = await app.get(VendorService).getVendorDetails(id)
  // The form starts without a contact person, so "Leela" below counts as added by somebody else.
  const form = new VendorFormState(app, { ...seen!, contactPerson: undefined })
  // Put in place after the form was made, so the form still holds the older values.
  suppliers.put({ ...supplier, is_active: false, contact_person: 'Leela', address: 'New road' })
  form.change('phone', '9876543210')
  form.change('tax_id', '')
  // Only the tax number is reported, although the contact person was also blank in the request and
  // filled on the record.
  expect([await form.save(), form.errors]).toEqual([undefined, { tax_id: "This field couldn't be emptied" }])
  // The form now starts from the fresh record, so the old phone number is a change again and is
  // sent as one.
  form.change('phone', seen!.phone!)
  expect(await form.save()).toBe('saved')
  expect(suppliers.all.find((one) => one.id === id)).toMatchObject({
    ...{ is_active: false, contact_person: 'Leela', address: 'New road', phone: seen!.phone },
  })
})
