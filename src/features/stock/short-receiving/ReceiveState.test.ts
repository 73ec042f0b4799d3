/*
 * Checks which late deliveries may be sent, and that one in doubt stays the same through retries
 * and a reload. Each test gets a ReceiveState from opened, has requests fail on order, and
 * compares what save answers with what the backend has booked.
 */
import { expect, test } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ApiShortRecoveryClient } from '#data/stock/purchases/ShortRecoveryClient.ts'
import { ReceiveState } from './ReceiveState.ts'

async function opened() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const client = phone.app.get(ApiShortRecoveryClient)
  const [invoice] = (await client.listShortInvoices(phone.world.get(Shops).all[0]!.id, 0))!.invoices
  const [line] = (await client.getRecoveries(invoice!))!.lines
  const state = new ReceiveState(phone.app, invoice!, line!)
  // Opens the app anew on the same phone. Waiting for entry.ready lets a stored delivery come back
  // before anything is compared.
  const reopened = async () => {
    const app = phone.open()
    await app.session.isAuthenticated()
    const next = new ReceiveState(app, invoice!, line!)
    await next.entry.ready
    return next
  }
  return { ...phone, state, reopened, line: line!, booked: () => phone.world.get(Purchases).late }
}

test('whole bottles up to what is pending, and a reference of at most 256 bytes', async () => {
  const { state, booked } = await opened()
  // This letter takes 3 bytes in UTF-8, so 86 of them make 258: too long by bytes, though not by
  // characters.
  state.typeReference('ರ'.repeat(86))
  // Three bottles are pending, so 4 is one too many. Nothing is locked afterwards, because the
  // check fails before anything is sent.
  for (const typed of ['', '0', '-1', '1.5', '4']) {
    state.typeQuantity(typed)
    expect(await state.save()).toBe(false)
    expect([state.wrongQuantity, state.wrongReference, state.locked]).toEqual([true, true, false])
  }
  state.typeQuantity(' 3 ')
  state.typeReference('x'.repeat(256))
  expect(await state.save()).toBe(true)
  expect(booked()).toMatchObject([{ quantity: 3 }])
})

test('an answer that is lost, or is about another delivery, leaves the same one to be sent again', async () => {
  const { state, order, booked } = await opened()
  state.typeQuantity('2')
  state.typeReference('GP 7')
  const path = '/api/inventory/purchases'
  // Status 200 is not enough: the answer names another key, so the delivery stays unconfirmed.
  await order('fail', { path, method: 'POST', status: 200, body: { data: { idempotency_key: 'other' } } })
  expect(await state.save()).toBe(false)
  expect([state.unconfirmed, state.locked, booked().length]).toEqual([true, true, 0])
  await order('fail', { path, method: 'POST', cut: true })
  // Whatever the fields say by now.
  state.typeQuantity('1')
  // The first retry is cut off and the second gets through. Both send the locked 2 bottles, not
  // the 1 typed since.
  expect(await state.save()).toBe(false)
  expect(await state.save()).toBe(true)
  expect(booked()).toMatchObject([{ quantity: 2, reference: 'GP 7' }])
})

test('after a reload a delivery in doubt is the same one, until he leaves its dialog', async () => {
  const { state, reopened, order, booked } = await opened()
  state.typeQuantity('2')
  state.typeReference('GP 7')
  await order('fail', { path: '/api/inventory/purchases', method: 'POST', cut: true })
  expect(await state.save()).toBe(false)
  const next = await reopened()
  expect([next.quantity, next.reference, next.locked, next.unconfirmed]).toEqual(['2', 'GP 7', true, true])
  expect(await next.save()).toBe(true)
  expect(booked()).toMatchObject([{ quantity: 2 }])
  await order('fail', { path: '/api/inventory/purchases', method: 'POST', cut: true })
  const another = await reopened()
  another.typeQuantity('1')
  another.typeReference('GP 8')
  expect(await another.save()).toBe(false)
  // leave doesn't wait for the entry to be dropped, so the test settles before it reopens.
  another.leave()
  await settle()
  expect((await reopened()).locked).toBe(false)
})
