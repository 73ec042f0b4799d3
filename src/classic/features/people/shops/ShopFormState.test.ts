import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopFormState } from './ShopFormState.ts'

test('whoever throws a new shop away begins with an empty form, and nothing in it is called wrong', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const form = new ShopFormState(phone.app, undefined)
  form.change('name', 'Hill Top')
  form.change('address', 'Ring Road')
  await phone.order('fail', { path: '/api/admin/shops', method: 'POST', status: 503 })
  await form.save()
  await form.entry!.drop()
  expect([form.typed.name, form.errors]).toEqual(['', {}])
  await form.save()
  expect(Object.keys(form.errors)).toEqual(['name', 'address'])
})
