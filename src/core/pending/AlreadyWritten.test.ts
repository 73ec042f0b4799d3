/*
 * Checks when an entry is held back because the books may have it already, and which answers are
 * remembered. Each test signs somebody in, sets what he will answer, and sends entries against a
 * made-up list of written ones. The result is the code of the refusal, or "sent" when nothing
 * stops the entry. The collected questions matter as much as the codes: they show whether he was
 * asked at all, and about which entries.
 */
import { expect, test } from 'vitest'
import { ApiResponse } from '../server/ApiResponse.ts'
import { MANAGER, OWNER, signIn, testApp } from '../testApp.ts'
import { AlreadyWritten, type EntryMarks, type WrittenEntry } from './AlreadyWritten.ts'
import { answerWritten } from './answerWritten.ts'
import { WrittenQuestion } from './WrittenQuestion.ts'

/**
 * Product ids are the positions, so goods(5, 6) and goods(5, 1) agree in product "0" alone.
 */
const goods = (...bottles: number[]) => new Map(bottles.map((n, at) => [`${at}`, n]))
const written = (marks: Partial<WrittenEntry>): WrittenEntry => ({ id: 'there', details: [], ...marks })

async function phoneOf(person: string) {
  const phone = testApp()
  await signIn(phone, person)
  // Takes another app, so that a test can go on after a restart with what the first one has
  // stored.
  const sendOf = (app = phone.app) => {
    const already = app.get(AlreadyWritten)
    return async (entry: string, mine: EntryMarks, ...there: WrittenEntry[]) =>
      (await already.whyNot(entry, async () => ({ mine, there })))?.code ?? 'sent'
  }
  return { ...phone, sendOf }
}

// Goods count as one paper when at least half of them agree in product and number of bottles. The
// half is taken of the shorter list, but of the longer one when both papers have different
// numbers. So one shared product of five and one is enough, while with numbers 1 and 2 one shared
// product of three is not. Equal numbers decide before all this, even for his own entry; a number
// without any digit counts as none.
test.each<[string, EntryMarks, Partial<WrittenEntry>, boolean]>([
  ['a colleague’s sum', { amount: 300.1 }, { amount: 300.1 }, true],
  ['his own sum, which he knows of', { amount: 300 }, { amount: 300, isOwn: true }, false],
  ['another sum', { amount: 300 }, { amount: 301 }, false],
  ['no sum in either', {}, {}, false],
  ['a number that is written otherwise', { number: 'tp/007', amount: 5 }, { number: 'TP 7', amount: 9 }, true],
  ['his own paper', { number: 'TP7' }, { number: 'TP-7', isOwn: true }, true],
  ['a word where a number belongs', { number: 'UPI', amount: 5 }, { number: 'upi', amount: 9 }, false],
  ['one sum beside two words', { number: 'ATM', amount: 300 }, { number: 'cash', amount: 300 }, true],
  ['two papers of one sum', { number: 'A1', amount: 300 }, { number: 'A2', amount: 300 }, false],
  ['a misread digit', { number: 'A1', goods: goods(5, 6) }, { number: 'A2', goods: goods(5, 6) }, true],
  ['half of the goods', { goods: goods(5, 6, 7, 8) }, { goods: goods(5, 6, 1, 1), isOwn: true }, true],
  ['the same goods, sold in other numbers', { goods: goods(5, 6, 7) }, { goods: goods(5, 1, 1) }, false],
  ['a part of a long sheet', { goods: goods(5, 6, 7, 8, 9) }, { goods: goods(5) }, true],
  ['a small bill within a long one', { number: '1', goods: goods(5, 6, 7) }, { number: '2', goods: goods(5) }, false],
  ['what is likely whatever it says', { amount: 300 }, { isLikely: true }, true],
])('%s', async (_, mine, there, isAsked) => {
  const { app, sendOf } = await phoneOf(MANAGER)
  const questions = answerWritten(app, true)
  expect(await sendOf()('mine', mine, written(there))).toBe(isAsked ? 'same_entry' : 'sent')
  // The code alone wouldn't show a needless question, so the number of questions is checked too.
  expect(questions).toHaveLength(isAsked ? 1 : 0)
})

test('two that were told apart are never asked about again, also after a restart, but others are', async () => {
  const { app, open, sendOf } = await phoneOf(MANAGER)
  const questions = answerWritten(app, false)
  const [bill, another] = [written({ number: '7' }), written({ id: 'another', number: '7' })]
  const send = sendOf()
  // The second try must come after the first: it passes without a question only because the answer
  // to the first is stored by then.
  expect([await send('mine', bill, bill), await send('mine', bill, bill)]).toEqual(['sent', 'sent'])
  expect(questions).toHaveLength(1)

  const later = open()
  const asked = answerWritten(later, true)
  const sendLater = sendOf(later)
  expect(await sendLater('mine', bill, bill)).toBe('sent')
  // The first bill is known to be another one, so only the new one is asked about.
  expect(await sendLater('mine', bill, bill, another)).toBe('same_entry')
  // Answers belong to one entry and one written id, so a new entry is asked about the same bill
  // again.
  expect(await sendLater('next', bill, bill)).toBe('same_entry')
  expect(asked.map(({ there }) => there.map(({ id }) => id))).toEqual([['another'], ['there']])
})

test('what comes daily is known by its words once it was told apart; large sums, papers and payments never are', async () => {
  const { app, sendOf } = await phoneOf(MANAGER)
  const questions = answerWritten(app, false)
  const send = sendOf()
  const askedAbout = async (marks: Partial<WrittenEntry>) => {
    const before = questions.length
    // Both days use new ids, so only the remembered amount and words can spare the second
    // question. The count in the id keeps answers from earlier calls out of it.
    for (const day of ['today', 'tomorrow']) await send(day, marks, written({ ...marks, id: `${day}${before}` }))
    return questions.length - before
  }
  const isDaily = true
  expect(await askedAbout({ amount: 50, details: ['Tea', 'Suresh'], isDaily })).toBe(1)
  expect(await askedAbout({ amount: 50, details: ['Diesel', 'Suresh'], isDaily })).toBe(1)
  // 5000 is above SMALL_SUM, so its words are not remembered and both days ask. Below, the shared
  // number makes it a matter of paper instead of sum, with the same effect.
  expect(await askedAbout({ amount: 5000, details: ['Rent', 'Suresh'], isDaily })).toBe(2)
  expect(await askedAbout({ amount: 50, number: '7', details: ['Tea', 'Suresh'], isDaily })).toBe(2)
  // To one supplier, and then to another.
  expect(await askedAbout({ amount: 500, details: ['', 'Suresh'] })).toBe(2)
})

test('what is there in part says what is left, and only what he leaves out is another one', async () => {
  const { app } = await phoneOf(MANAGER)
  const questions = answerWritten(app, ({ id }) => id === 'tea')
  const there = ['tea', 'rent'].map((id) => written({ id, amount: 120, isLikely: true }))
  // 120 matches no 300; both are asked about only because they are marked as likely. With tea
  // alone called the same, 300 - 120 leaves 180.
  const around = { mine: { amount: 300 }, there, rest: (same: readonly WrittenEntry[]) => 300 - 120 * same.length }
  const already = app.get(AlreadyWritten)
  expect((await already.whyNot('night', async () => around))?.data).toEqual({ same: [there[0]], rest: 180 })
  await already.sameIn('night', around)
  // Only the rent was told apart and remembered. What he called the same is asked about again,
  // hence two entries at first and then one.
  expect(questions.map((asked) => asked.there.length)).toEqual([2, 1])
})

test('nothing leaves when nobody can say what is there, when he closes the question, or for who signs in meanwhile', async () => {
  const phone = await phoneOf(OWNER)
  const { app } = phone
  const already = app.get(AlreadyWritten)
  expect(await already.whyNot('mine', async () => undefined)).toMatchObject({ success: false, mayHaveArrived: false })
  const refused = new ApiResponse({ success: false, statusCode: 403 })
  // A refusal from the lookup is handed on as the very same object, so its status reaches the
  // caller.
  expect(await already.whyNot('mine', async () => refused)).toBe(refused)
  const send = phone.sendOf()
  await expect(send('mine', {}, written({ isLikely: true }))).rejects.toThrow('Nobody can be asked')
  answerWritten(app, undefined)
  expect(await send('mine', {}, written({ isLikely: true }))).toBe('not_said')
  // An empty answer means that none is the same and would let the entry go. As another user has
  // signed in during the question, it must count as no answer.
  app.get(WrittenQuestion).ask = async () => {
    await signIn(phone, MANAGER)
    return []
  }
  expect(await send('mine', {}, written({ isLikely: true }))).toBe('not_said')
})
