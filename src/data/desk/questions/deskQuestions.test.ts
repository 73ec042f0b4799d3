/*
 * Feeds server messages and chat texts to the readers of the desk's questions and checks what
 * comes out. The question and report cases start from a notice that noticeOf builds, copy it,
 * spoil one part of the raw JSON and only then pass it through readChatMessage, so a refusal can
 * be put down to that part. The language cases are lists of messages, oldest first. The last test
 * runs against the test app instead, and its steps build on one another: the question it resolves
 * is read again afterwards.
 */
import { expect, test } from 'vitest'
import { type NoticeGround, noticeOf } from '#backend/chat/notices.ts'
import { REVIEW_GROUP } from '#backend/chat/reviewStory.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { readParchaQuestion } from '#unopened/chat/chat/ParchaQuestion.ts'
import { extractionReportLink } from './extractionReport.ts'
import { opsQuestions, resolveOpsQuestion } from './opsQuestionCalls.ts'
import { detectQuestionLanguage } from './questionLanguage.ts'
import { readSourceQuestion } from './readSourceQuestion.ts'

/**
 * The letters in the fixed part matter: the report test turns an id into capitals, which would
 * change nothing in an id of digits alone.
 */
const uuid = (end: number) => `3f2b8c10-1111-4a2b-8c3d-${String(end).padStart(12, '0')}`
/**
 * id gives the same uuid at each call, so the report test can expect uuid(3) in the address.
 */
const about: NoticeGround = { day: '2025-03-01', source: { messageId: uuid(1), mediaId: uuid(2) }, id: () => uuid(3) }
const read = (fields: object) => readChatMessage(new JsonFields({ id: uuid(7), seq: 5, ...fields }))

// biome-ignore lint/suspicious/noExplicitAny: each case spoils another part of it
type Spoil = (message: any) => unknown
/**
 * The spoiling is done on a clone, in the server's own field names, before the message is read.
 * What a spoil returns is ignored, so an assignment or a delete can stand as its whole body.
 */
const spoilt = (key: string, spoil: Spoil, params?: Record<string, unknown>) => {
  const message = structuredClone(noticeOf(key, about, params))
  spoil(message)
  return read(message)
}
const asked = (spoil: Spoil = () => {}) => readSourceQuestion(spoilt('source_confirmation_question', spoil))
/**
 * The tag is the key under versions, such as 'hi-Latn', not the name that the finished question
 * uses for the language.
 */
const copy = (tag: string, change: (copy: { text: string; choices: Record<string, string>[] }) => unknown) =>
  asked(({ metadata }) => change(metadata.source_question_card.versions[tag]))

test('a question about a photo says the same in three languages', () => {
  const question = asked()
  expect(question).toMatchObject({ headline: 'Parcha · Pankti 7', resolved: false })
  // toMatchObject still compares the length of an array, so there must be exactly two choices,
  // though only the id of the second is checked.
  expect(question?.copies.english).toMatchObject({
    text: 'Row 7: were 12 bottles sold, or 17?',
    choices: [{ id: 'fewer', label: '12 bottles', reply: 'Row 7: 12 bottles' }, { id: 'more' }],
  })
  // As some servers call a message that brings a photo.
  expect(asked((message) => (message.kind = 'image'))).toEqual(question)
})

// A change to one language is enough to refuse the whole question, because the three copies are
// compared with each other. Several cases sit just past a limit: 121 letters where 120 are
// allowed, four answers where three are, a blank that has a length but no words. needs_input =
// false resolves the question, and a resolved one may not offer answers. The string 'true' doesn't
// count as true. The image with a sender fails by its sender, as the same kind without one is read
// above.
test.each<[string, () => unknown]>([
  ['another number in one language', () => copy('hi', (one) => (one.text = one.text.replace('12', '13')))],
  ['numbers that have changed places', () => copy('en', ({ choices }) => (choices[0]!.label = '17 bottles'))],
  ['answers in another order', () => copy('hi-Latn', ({ choices }) => choices.reverse())],
  ['the same answer twice', () => copy('en', ({ choices }) => (choices[1]!.id = 'fewer'))],
  ['an id in capitals', () => copy('en', ({ choices }) => (choices[1]!.id = 'More'))],
  ['a label of 121 letters', () => copy('en', ({ choices }) => (choices[1]!.label = 'x'.repeat(121)))],
  ['four answers', () => copy('hi', ({ choices }) => choices.push(...structuredClone(choices)))],
  ['an empty text', () => copy('hi', (one) => (one.text = ' '))],
  ['a missing language', () => asked(({ metadata }) => delete metadata.source_question_card.versions.hi)],
  ['answers, though it is resolved', () => asked(({ metadata }) => (metadata.needs_input = false))],
  ['an unknown state', () => asked(({ metadata }) => (metadata.source_question_card.state = 'closed'))],
  ['no photo', () => asked((message) => (message.attachments = []))],
  ['a proof in capitals', () => asked(({ metadata }) => (metadata.evidence.source_sha256 = 'C'.repeat(64)))],
  ['no review behind it', () => asked(({ metadata }) => (metadata.ops_private_review = 'true'))],
  // Its buttons would put his words into a colleague's mouth.
  ['a sender', () => asked((message) => Object.assign(message, { kind: 'image', sender_id: uuid(8) }))],
  ['a sender who calls himself the system', () => asked((message) => (message.sender_id = uuid(8)))],
])('a question with %s stays a message', (_what, ask) => {
  expect(ask()).toBeUndefined()
})

test('of a cash sheet with another date the desk asks which day is meant', () => {
  const ask = (params: object = {}) => {
    // The changes come last, so a case can replace the written date and keep the rest.
    const all = { confirmation_kind: 'cash_business_date', ...params }
    return readSourceQuestion(spoilt('source_confirmation_question', () => {}, all))
  }
  // The label is for people, but the reply carries the day as 2025-03-01, whatever the language.
  expect(ask()?.copies.english).toEqual({
    text: 'Is this account for 1 Mar 2025 or 2 Mar 2025?',
    choices: [
      { id: 'sale_day', label: '1 Mar 2025', reply: 'Sale date: 2025-03-01' },
      { id: 'written_day', label: '2 Mar 2025', reply: 'Sale date: 2025-03-02' },
    ],
  })
  expect(ask()?.copies.hindi.text).toBe('यह हिसाब 1 मार्च 2025 का है या 2 मार्च 2025 का?')
  // The written day equals the sale day here, so there are no two days to choose from; the next
  // case names a day that February doesn't have.
  expect(ask({ observed_written_date: '2025-03-01' })).toBeUndefined()
  expect(ask({ observed_written_date: '2025-02-30' })).toBeUndefined()
})

/**
 * These messages all share one id and seq, so their place in the list alone tells which is newer.
 */
const says = (body: string, more: object = {}) => read({ body, sender_id: uuid(8), ...more })
const many = (count: number, body: string) => Array.from({ length: count }, () => says(body))

// The newest message by a person weighs 20, the one before it 19, and so on. In the second case
// Hinglish therefore wins by 20 to 19. An 'ok' scores for no language but uses up a place: after
// 19 of them the English message still gets 1, after 20 it isn't reached, and Hindi is what
// remains without any score.
test.each<[string, readonly ChatMessage[], string]>([
  ['nobody has written', [], 'hindi'],
  ['the newer word counts more', [says('please confirm the bottles'), says('kal ka hisaab bhejo')], 'hinglish'],
  ['two English words', [says('Is this correct?')], 'english'],
  ['one English word', [says('please')], 'hindi'],
  ['one letter of Hindi', [says('Is this correct? क')], 'english'],
  ['two letters of Hindi', [says('Is this correct? हाँ')], 'hindi'],
  [
    'only the server has written',
    [says('Is this correct?', { kind: 'system' }), says('Is this correct?', { metadata: { generated: true } })],
    'hindi',
  ],
  ['words that say nothing push others out', [says('Is this correct?'), ...many(20, 'ok')], 'hindi'],
  ['the last of twenty still counts', [says('Is this correct?'), ...many(19, 'ok')], 'english'],
])('the language of a group where %s', (_what, messages, language) => {
  expect(detectQuestionLanguage(messages)).toBe(language)
})

test('a question about a slip has a head, a text and at least two options', () => {
  // An option starts at the beginning of its line, and its number is neither kept nor has to
  // follow the one before. The line with a space before 7) is joined to the text, and the line
  // that explains how to answer is dropped.
  const body = 'Q12 · Sri Traders · 5 March\nKaunsa bill?\n3) Pehla\nजवाब ऐसे दें: Q12 1\n 7) no option\n7)Doosra'
  expect(readParchaQuestion(body)).toEqual({
    code: 'Q12',
    labels: ['Sri Traders', '5 March'],
    text: 'Kaunsa bill? 7) no option',
    options: ['Pehla', 'Doosra'],
  })
  // The first has a single label and no text, the second a single option and no text, and the
  // third is the good body with a space before its code.
  for (const other of ['Q12 · Sri Traders\n1) a\n2) b', 'Q12 · a · b\n1) a', ` ${body}`]) {
    expect(readParchaQuestion(other)).toBeUndefined()
  }
})

test('only the server’s own report opens, and at its own address', () => {
  const link = (spoil: Spoil = () => {}) => extractionReportLink(spoilt('extraction_review_report', spoil))
  expect(link()).toBe(`https://app.brevanto.example/day-reports/?report=${uuid(3)}`)
  const spoils: Spoil[] = [
    (message) => (message.sender_id = uuid(8)),
    (message) => (message.kind = 'text'),
    ({ metadata }) => (metadata.generated = 'true'),
    ({ params }) => (params.web_url += '&next=https://evil.example'),
    ({ params }) => (params.web_url = params.web_url.replace('app.', 'evil.')),
    ({ params }) => {
      // The id changes first and is then put into the address, so the two still agree and only the
      // capitals are left to refuse.
      params.report_id = params.report_id.toUpperCase()
      params.web_url = params.web_url.replace(uuid(3), params.report_id)
    },
  ]
  // map also passes an index, which link ignores. Comparing whole lists shows by position which
  // case was opened.
  expect(spoils.map(link)).toEqual(spoils.map(() => undefined))
})

test('the desk’s questions are for the owner, and are resolved with a reason', async () => {
  const tools = testApp()
  await signIn(tools, '9000000001')
  const api = tools.app.get(ChatApi)
  const { value = [] } = await opsQuestions(api, REVIEW_GROUP)
  expect(value.map(({ status }) => status)).toEqual(['open', 'answered', 'resolved', 'open'])
  const resolve = (reason: string) =>
    resolveOpsQuestion(api, { groupId: REVIEW_GROUP, questionId: value[0]!.id, reason })
  // Without its spaces the reason has two letters, one too few, and is refused before any call to
  // the server.
  expect(await resolve('  ok ')).toEqual({ status: 400, code: 'invalid_reason' })
  expect(await resolve(' theek ')).toEqual({ status: 200, value: true })
  // Read again from the server, as resolving returns only true and not the changed question.
  expect((await opsQuestions(api, REVIEW_GROUP)).value?.[0]?.status).toBe('resolved')
  const path = '/api/chat/groups'
  // A status of 200 isn't enough: a body without questions makes the reader throw, and that has to
  // arrive as 502 and not as an empty list.
  await tools.order('fail', { path, status: 200, body: [] })
  expect(await opsQuestions(api, REVIEW_GROUP)).toMatchObject({ status: 502 })
  // Only the value true confirms it; the string 'true' counts as a failed call.
  await tools.order('fail', { path, method: 'POST', status: 200, body: { resolved: 'true' } })
  expect(await resolve('theek')).toMatchObject({ status: 502 })
  await signIn(tools, '9000000003')
  expect(await opsQuestions(api, REVIEW_GROUP)).toMatchObject({ status: 403 })
})
