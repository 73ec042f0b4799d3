/*
 * Checks how registration answers and refusals are read, and what a registration request sends, on
 * plain objects without an app or server.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { firebaseRegistrationJson, parseDukaanGalti, parseRegisteredShops } from './registrationRecords.ts'

// In the first case 1 and '1' are one id, so 'A' stays and 'B' is dropped; an entry without an id
// is left out, and one without a name is called by its id.
test.each([
  [
    { shops: [{ id: 1, name: 'A' }, { id: '1', name: 'B' }, { name: 'C' }, 'x', { id: 2 }] },
    [
      ['1', 'A'],
      ['2', '2'],
    ],
  ],
  [{ shops: [], shop: { id: 'a' }, user: { shop_id: 'b', shop_name: 'B' } }, [['a', 'a']]],
  [{ shops: 'none', shop: { name: 'Main' }, user: { shop_id: 'b', shop_name: 'B' } }, [['b', 'Main']]],
  [{ user: { shop_id: 'b', shop_name: 'B' } }, [['b', 'B']]],
  [{ shop: { name: 'Main' } }, []],
])('the shops of %j', (answer, shops) => {
  expect(parseRegisteredShops(new JsonFields(answer)).map(({ id, name }) => [id, name])).toEqual(shops)
})

// 1.5 is no whole number, so shop_index is taken instead. 'constructor' is found only on the
// prototype, which Object.hasOwn doesn't count.
test.each([
  [
    { code: 'other', error: ' shop_name_duplicate ', index: 1.5, shop_index: '1' },
    { galti: 'dohra', index: 1 },
  ],
  [
    { error_code: 'shops_too_many', details: { index: 0 } },
    { galti: 'bahut', index: 0 },
  ],
  [{ code: 'constructor', index: 1 }, undefined],
])('what %j says about the list of shops', (body, galti) => {
  expect(parseDukaanGalti(new JsonFields(body))).toEqual(galti)
})

test('a registration sends only what was filled in', () => {
  const request = { registrationToken: 't', businessName: ' Sri ', ownerName: 'Asha', email: ' ', city: ' Mysuru ' }
  const always = { registration_token: 't', business_name: ' Sri ', owner_name: 'Asha', city: 'Mysuru' }
  expect(firebaseRegistrationJson({ ...request, shops: [] })).toEqual(always)
  // A blank name is sent as '' so that the later shops keep their index.
  expect(firebaseRegistrationJson({ ...request, shops: [' A ', ' '] })).toEqual({
    ...always,
    shops: [{ name: 'A' }, { name: '' }],
  })
})
