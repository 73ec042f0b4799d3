/*
 * Checks the photo manifest from the single answer up to a walk through a whole chat. The first
 * tests lay changes over one valid answer and put it through readPhotoManifest together with the
 * query it must fit, so a failure comes from the change alone. The rows it returns then feed the
 * functions that choose words for a paper. The last test runs PhotoManifestService in the test app
 * and hands the cursors of each answer to the next question.
 */
import { expect, test } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { dateWords, factWords, kindWords, observedDate, statesOf } from './manifestWords.ts'
import { isValidQuery, type PhotoManifestQuery, PhotoManifestService, readPhotoManifest } from './photoManifest.ts'
import hi from './texts/hi.ts'

const GROUP = '11111111-1111-4111-8111-111111111111'
/**
 * Puts n in place of the last twelve ones, so id(7) ends in 000000000007. The rest stays, which
 * keeps the shape of a real UUID.
 */
const id = (n: number) => GROUP.replace(/1{12}$/, String(n).padStart(12, '0'))
const query: PhotoManifestQuery = { date: '', afterSeq: 5, unknownAfterSeq: 5, throughSeq: 40, limit: 50 }
const row = { message_id: id(1), media_id: id(2), message_seq: 9, business_date: '2026-03-04' }
/**
 * Fits `query` in each cursor. The dated list stopped at 20 of 40, so it has more; the undated one
 * reached 40, so it has none. The undated row needs a media_id of its own, because one paper may
 * not stand in both lists.
 */
const answer: JsonObject = {
  contract: 'chat-photo-manifest-v1',
  group_id: GROUP,
  shop_id: id(7),
  business_date: '',
  through_seq: 40,
  after_seq: 5,
  unknown_after_seq: 5,
  next_after_seq: 20,
  unknown_next_after_seq: 40,
  has_more: true,
  unknown_has_more: false,
  sources: [row],
  unknown_date_sources: [{ ...row, media_id: id(3), business_date: '' }],
}
/**
 * Changes replace whole top-level fields: a new `sources` takes the place of the old list and
 * isn't merged with it.
 */
const read = (changes: JsonObject, asked = query) =>
  readPhotoManifest(new JsonFields({ ...answer, ...changes }), GROUP, asked)

test('an answer is taken whole or not at all', () => {
  expect(read({})).toMatchObject({ throughSeq: 40, nextAfterSeq: 20, hasMore: true, unknownHasMore: false })
  // The second value is a piece of the expected message. The limits are missed by one: message 41
  // of 40, a text of 1026 characters where 1025 pass, 13 roles where 12 pass. A next_after_seq of
  // 40 fails because has_more still says true, and has_more: 1 fails because the comparison is
  // strict.
  const faults: [JsonObject, string][] = [
    [{ contract: 'chat-photo-manifest-v2' }, 'scope'],
    [{ group_id: id(8) }, 'scope'],
    [{ shop_id: '00000000-0000-0000-0000-000000000000' }, 'scope'],
    [{ business_date: '2026-03-04' }, 'scope'],
    [{ through_seq: 41 }, 'cursor'],
    [{ after_seq: 4 }, 'cursor'],
    [{ next_after_seq: 40 }, 'cursor'],
    [{ has_more: 1 }, 'cursor'],
    [{ next_after_seq: -1 }, 'next_after_seq'],
    [{ sources: {} }, 'sources'],
    [{ sources: [row, 'row'] }, 'source'],
    [{ sources: [row, row] }, 'source scope'],
    [{ sources: [{ ...row, message_seq: 41 }] }, 'source scope'],
    [{ sources: [{ ...row, business_date: '' }] }, 'source scope'],
    [{ sources: [{ ...row, business_date: '2026-02-30' }] }, 'business_date'],
    [{ sources: [{ ...row, check_status: 'x'.repeat(1026) }] }, 'check_status'],
    [{ sources: [{ ...row, roles: Array(13).fill('a') }] }, 'roles'],
  ]
  // The server may send null for what it doesn't know. It is read as an empty value, and a null
  // list as an empty list.
  const none = { ...row, roles: null, size_ml: null, page_set: null }
  expect(read({ sources: [none], unknown_date_sources: null })).toMatchObject({
    sources: [{ roles: [], sizeMl: 0, pageSet: '' }],
    unknownDateSources: [],
  })
  // The second argument of expect names the entry in the report, since one test runs through them
  // all.
  for (const [changes, fault] of faults) expect(() => read(changes), fault).toThrow(fault)
})

test('a chosen day also shows papers of a period around it', () => {
  const asked = { ...query, date: '2026-03-06' } as const
  const period = { business_period_start: '2026-03-01', business_period_end: '2026-03-07' }
  // Returns a function, so that the same case can be called for its value or handed to toThrow.
  const ofDay = (source: JsonObject) => () => read({ business_date: asked.date, sources: [source] }, asked)
  // The paper's own day is 4 March and the question is for 6 March. The period from 1 to 7 March
  // lets it in; without a period, or with one that ends on 5 March, it is refused.
  expect(ofDay({ ...row, ...period })().sources).toHaveLength(1)
  expect(ofDay(row)).toThrow('source scope')
  expect(ofDay({ ...row, ...period, business_period_end: '2026-03-05' })).toThrow('source scope')
})

// Both cursors stand at 5. A throughSeq of 4 lies before them and is refused, while 0 passes
// because it means the newest message.
test.each([
  [{}, true],
  [{ limit: 100 }, true],
  [{ limit: 101 }, false],
  [{ limit: 0 }, false],
  [{ throughSeq: 0 }, true],
  [{ throughSeq: 4 }, false],
  [{ afterSeq: -1 }, false],
])('asked with %o: %s', (changes, isValid) => {
  expect(isValidQuery({ ...query, ...changes })).toBe(isValid)
})

test('each state of a paper has its words', () => {
  const posted = { ...row, processing_state: 'completed', identity_state: 'identified', record_id: id(5) }
  // Goes through the reader first, so the states are worked out from a row as the app would hold
  // it, with its gaps filled in.
  const words = (more: JsonObject) =>
    statesOf(read({ sources: [{ ...posted, ...more }] }).sources[0]!)
      .map((state) => hi[state])
      .join(', ')
  // The third case differs from a posted sale by its empty record_id: without a record, the paper
  // still counts as waiting for a check.
  expect([
    words({ receipt_state: 'received', business_state: 'sale_posted' }),
    words({ business_state: 'sale_already_included' }),
    words({ business_state: 'sale_posted', record_id: '' }),
    words({ document_kind: 'cash_summary', business_state: 'money_report_recorded' }),
    words({ roles: ['cash_summary'], money_review_state: 'declaration_recorded' }),
    words({ identity_state: 'unclassified' }),
  ]).toEqual([
    'मिल गई, बिक्री दर्ज',
    'पहले से शामिल',
    'जाँच बाक़ी',
    'नकद का हिसाब दर्ज',
    'जाँच बाक़ी, नकद का हिसाब दर्ज',
    'कौन-सा काग़ज़ है, पता नहीं, जाँच बाक़ी',
  ])
  const more = { page_set: 'beer', size_ml: 650, page_role: 'first', observed_date_candidate: '2026-03-05' }
  const period = { business_period_start: '2026-03-01', business_period_end: '2026-03-07' }
  const source = read({ sources: [{ ...row, ...more, ...period, document_kind: 'sale_sheet' }] }).sources[0]!
  // The added "!" proves that both days of the period go through the given formatter. The period
  // is shown in place of the single business_date, and the observed date stays undefined here
  // although the row has a candidate for it.
  expect([
    kindWords(source, hi),
    factWords(source, hi),
    dateWords(source, hi, (day) => `${day}!`),
    observedDate(source),
  ]).toEqual(['पर्चा', 'बीयर · 650 ml · पहला पन्ना', '2026-03-01! से 2026-03-07! तक', undefined])
})

test('every paper of the demo shop comes once, part by part', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const group = phone.world.get(Chats).groups.find(({ form }) => form.profile === 'sales')!
  const service = phone.app.get(PhotoManifestService)
  // Messages without a sender are left out, so their attachments aren't expected in the manifest.
  const files = group.messages.flatMap(({ sender_id, attachments }) => (sender_id ? attachments : []))
  const papers = files.filter(({ kind, name }) => kind === 'image' || name === 'Supplier bill.pdf')
  const found: string[] = []
  let parts = 0
  // Starts with throughSeq 0. Later questions repeat the number from the answer, so messages that
  // arrive during the walk can't move its end.
  let asked: PhotoManifestQuery = { date: '', afterSeq: 0, unknownAfterSeq: 0, throughSeq: 0, limit: 50 }
  for (let hasMore = true; hasMore; parts += 1) {
    const { value, status } = await service.fetch(group.id, asked)
    expect(status).toBe(200)
    found.push(...[...value!.sources, ...value!.unknownDateSources].map(({ mediaId }) => mediaId))
    const { nextAfterSeq: afterSeq, unknownNextAfterSeq: unknownAfterSeq, throughSeq } = value!
    asked = { ...asked, afterSeq, unknownAfterSeq, throughSeq }
    // Either list can keep the walk going. The one that is finished is asked again from its end.
    hasMore = value!.hasMore || value!.unknownHasMore
  }
  // With a single part the cursors would never have been handed on, and the test would prove
  // nothing about them.
  expect(parts).toBeGreaterThan(1)
  // Sorted lists are compared, not sets, so a paper that came twice would fail as well as one that
  // is missing.
  expect(found.sort()).toEqual(papers.map(({ media_id }) => media_id).sort())
  expect(await service.fetch(id(9), asked)).toMatchObject({ status: 403 })
})
