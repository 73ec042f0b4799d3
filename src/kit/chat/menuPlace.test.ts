/*
 * Checks where the menu of a message stands on a phone's screen, and which addresses in a notice
 * count as papers.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { papersOf } from './bubble/papersOf.ts'
import { menuPlace } from './menuPlace.ts'

const screen = { width: 390, height: 844 }
const bubble = (top: number, bottom: number) => ({ left: 12, right: 300, top, bottom })

// Three entries make a menu 3 * 46 + 12 = 150 high. Below a bubble that ends at 140 it starts at
// 148; above one that starts at 760, at 760 - 8 - 150 = 602; at the lower edge, at 844 - 150 - 16
// = 678.
test.each([
  ['below', { anchor: bubble(100, 140) }, { left: 12, top: 148 }],
  ['flush with an own bubble', { anchor: bubble(100, 140), alignRight: true }, { left: 68, top: 148 }],
  ['above, when there is no room below', { anchor: bubble(760, 800) }, { left: 12, top: 602 }],
  ['at the lower edge, for a bubble that fills the screen', { anchor: bubble(10, 840) }, { left: 12, top: 678 }],
  ['in the middle without a bubble', {}, { left: 79, top: 347 }],
])('the menu stands %s', (_where, wanted, place) => {
  expect(menuPlace({ ...wanted, entries: 3, screen })).toEqual(place)
})

// An https address, trimmed, or a path on the own host gives a paper named after its last part;
// the others give none.
test.each([
  [' https://files.example/a/bill.pdf ', ['bill.pdf']],
  ['/api/chat/media/bill.pdf', ['bill.pdf']],
  ['http://files.example/bill.pdf', []],
  ['//files.example/bill.pdf', []],
  ['https://user@files.example/bill.pdf', []],
  ['javascript:alert(1)', []],
])('the address %s in a notice', (pdf_url, names) => {
  const notice = readChatMessage(new JsonFields({ kind: 'system', metadata: { pdf_url } }))
  expect(papersOf(notice).map(({ name }) => name)).toEqual(names)
})
