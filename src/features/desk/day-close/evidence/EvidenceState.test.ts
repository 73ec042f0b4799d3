/*
 * Checks which photos `EvidenceState` accepts, how long a proof made from them holds, and which
 * figures still need one. `panelOf` builds a state over an observable list of messages, and the
 * tests then drive it as the panel does: `take` a receipt, `choose` a photo, `prove` figures. The
 * list is handed back as `held`, so a test can remove or add a message behind the state's back.
 */
import { observable, runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import type { NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import { EvidenceState } from './EvidenceState.ts'

/**
 * Takes a single digit, so that the id keeps the length that `isUuid` expects: `uuid(8)` begins
 * with `80000000`.
 */
const uuid = (digit: number) => `${digit}0000000-0000-4000-8000-000000000000`
const [groupId, shopId, userId, recordId, mediaId] = [uuid(1), uuid(2), uuid(3), uuid(4), uuid(5)]
const businessDay = '2026-03-05'

const photo = { kind: 'image', media_id: mediaId, url: '/a' }
/**
 * `fields` are merged before the message is read, under their names in the JSON; `own` replaces
 * properties of the finished message, such as `sendState`.
 */
const message = (digit: number, fields: object = {}, own: Partial<ChatMessage> = {}): ChatMessage => {
  const usual = {
    id: uuid(digit),
    group_id: groupId,
    sender_id: userId,
    seq: digit,
    kind: 'image',
    attachments: [photo],
  }
  return { ...readChatMessage(new JsonFields({ ...usual, ...fields })), ...own }
}
const receipt = (given: Partial<NightReceipt> = {}): NightReceipt => ({
  closingRecordId: recordId,
  version: '1',
  shopId,
  businessDay,
  formValues: {},
  expenseEntries: [],
  ...given,
})

const panel = (...messages: ChatMessage[]) => panelOf(messages)

function panelOf(messages: ChatMessage[], answered?: readonly string[]) {
  // Only the list is observable; the messages in it stay the plain objects that were put in.
  const held = observable.array(messages, { deep: false })
  const scope = { groupId, shopId, userId, businessDay } as const
  const input = { scope, stillCurrent: () => true, messages: () => held, older: () => undefined, answered }
  return { state: new EvidenceState(input), held }
}

// Messages 1 and 2 fail by their attachments, 3 by its sender and 4 by its group. Messages 5 to 7
// match in all of that, so `isLive` has to drop them.
test('only a photo of one’s own that stands alone in this group can prove a figure', () => {
  const { state } = panel(
    message(1, { attachments: [photo, photo] }),
    message(2, { attachments: [{ ...photo, kind: 'file' }] }),
    message(3, { sender_id: shopId }),
    message(4, { group_id: shopId }),
    message(5, {}, { sendState: 'queued' }),
    message(6, {}, { seq: 0 }),
    message(7, {}, { hidden: true }),
    message(8),
  )
  expect(state.photos.map(({ id }) => id)).toEqual([uuid(8)])
})

// The first photo has the right day but no `normal_photo` intent. In Indian time the second was
// taken at 01:30 on 5 March, yet it has to count for the evening of the 4th, which is before the
// business day.
test.each([
  ['a page of the register', '2026-03-05T18:00:00Z', {}, false],
  ['the slip of the night before', '2026-03-04T20:00:00Z', { chat_intent: 'normal_photo' }, false],
  ['the slip, photographed after midnight', '2026-03-05T20:00:00Z', { chat_intent: 'normal_photo' }, true],
])('that a slip is there says %s', (_what, created_at, metadata, hasSlip) => {
  expect(panel(message(8, { created_at, metadata })).state.hasSlip).toBe(hasSlip)
})

test('a proof holds for as long as its night and its photo are the same', () => {
  const { state, held } = panel(message(8), message(9))
  state.take(receipt({ businessDay: '2026-03-04' }))
  expect(state.receipt).toBeUndefined()
  state.take(receipt())
  // There is a receipt now, but no photo is chosen yet.
  expect(state.prove(['cash_total'])).toBeUndefined()
  state.choose(uuid(8))

  const entry = { id: 'a'.repeat(64), label: 'Tea', nightItemId: uuid(6) }
  const target = {
    groupId,
    businessDay,
    sourceMessageId: uuid(8),
    recordKind: 'night',
    recordId,
    field: 'expense_total',
  }
  const proof = state.prove(['expense_total'], entry)!
  expect(proof.targets).toEqual([{ ...target, nightEntry: { itemId: uuid(6), entryId: entry.id } }])
  expect(proof.stillCurrent()).toBe(true)
  // Even with the same version this is another receipt object, and a proof compares by identity.
  state.take(receipt())
  expect(proof.stillCurrent()).toBe(false)

  const again = state.prove(['cash_total'])!
  // Removes message 8, the chosen photo. `prove` then answers undefined without throwing, so
  // nothing is reported as held.
  runInAction(() => held.shift())
  expect(again.stillCurrent()).toBe(false)
  expect([state.prove(['cash_total']), state.isHeld]).toEqual([undefined, false])

  state.choose(uuid(9))
  // The short id makes the target fail, which is caught and sets `isHeld`; choosing a photo again
  // clears it.
  expect([state.prove(['expense_total'], { ...entry, id: 'tea' }), state.isHeld]).toEqual([undefined, true])
  state.choose(uuid(9))
  expect(state.isHeld).toBe(false)

  // Other figures have to be reviewed anew; another photo is for those that the first one doesn't show.
  const ask = () => state.asked.set('cash_total', {} as CorrectionDayView)
  ask()
  // The version is still '1', so what was asked stays. Version '2' below clears it, while choosing
  // another photo doesn't.
  state.take(receipt())
  expect(state.asked.size).toBe(1)
  state.take(receipt({ version: '2' }))
  expect(state.asked.size).toBe(0)
  ask()
  runInAction(() => held.push(message(8)))
  state.choose(uuid(8))
  expect(state.asked.size).toBe(1)
})

test('of ₹0 a photo is asked for only when the server waits on after the other figures', () => {
  const night = (version: string) =>
    receipt({ version, formValues: { cash_total: 3500, upi_total: 0, expense_total: 200.5 } })
  const amounts = ['cash_total', 'expense_total']
  const { state } = panel(message(8))
  state.take(night('1'))
  expect(state.unproven).toEqual(amounts)
  const ask = (figure: string, how: CorrectionDayView['state']) => state.asked.set(figure, { state: how } as never)
  ask('cash_total', 'awaiting_source_reply')
  ask('expense_total', 'routed_to_desk')
  // Only UPI is left, at ₹0. The cash question is still open, so nothing is unproven yet.
  expect([state.unproven, state.questions.length]).toEqual([[], 1])

  const later = panelOf([message(8)], amounts).state
  later.take(night('1'))
  // Both amounts are answered and no question is open, so the ₹0 figure is all that the server can
  // be waiting for.
  expect(later.unproven).toEqual(['upi_total'])
  expect(later.toldThen).toEqual(amounts)
  // A second receipt with a new version drops the earlier answers, so both amounts need a photo
  // again.
  later.take(night('2'))
  expect([later.unproven, later.toldThen]).toEqual([amounts, []])
})
