/*
 * Feeds server answers through `parsePrecheckReply` and checks which verdict, line marks and desk
 * delivery come out. The answers are built by the backend's own `verdictOf`, so the reader is held
 * against what the server side produces. `parse` joins such an answer to one photo with the
 * features switched on; the last test also switches them off.
 */
import { expect, test } from 'vitest'
import { verdictOf } from '#backend/precheck/verdicts.ts'
import { parsePrecheckReply } from './precheckReply.ts'

/**
 * The kind `auto`, a path and a 64-digit hash together let a refused photo be set aside; tests
 * override single fields through `more`.
 */
const photo = { kind: 'auto', path: 'a.jpg', sha: 'a'.repeat(64), qualityOk: true }
const all = { feature: () => true }
const parse = (order: unknown, more = {}) => parsePrecheckReply(verdictOf(order), { ...photo, ...more }, all)
const text = { en: 'Wrong', hi: 'गलत' }
const red = (params: object) => parse({ verdict: 'red', lines: [{ text, params }] })

test.each<[what: string, order: unknown, verdict: string, why?: string]>([
  ['another contract', { contract: 'tray-precheck-v2', verdict: 'green' }, 'anjaan', 'contract'],
  [
    'green that nobody could see well',
    { verdict: 'green', warnings: ['photo_quality_not_checked'] },
    'anjaan',
    'photo_quality_not_checked',
  ],
  ['red without a word', { verdict: 'red', lines: [{ text: { en: 'Wrong' } }] }, 'anjaan', 'red_without_lines'],
  ['junk', 'junk', 'kooda', 'no_text'],
  ['a new verdict', { verdict: 'maybe' }, 'anjaan', 'maybe'],
  ['no verdict', {}, 'anjaan', 'no_verdict'],
  ['not checked', 'not_checked', 'anjaan', 'reader_unavailable'],
])('%s', (_what, order, verdict, why) => {
  expect(parse(order)).toMatchObject({ verdict, why })
})

test('a line names its column, and its place only when it can be seen on the photo', () => {
  expect(red({ check: ' b3 ', column: ' Qty ', region: [0.2, 0.2, 0.1, 0.3] })).toMatchObject({
    lineChecks: ['B3:qty'],
    lineRegions: [{ x: 0.2, y: 0.2, width: 0.1, height: 0.3 }],
  })
  // Refused in turn: 0.005 is too thin, 0.5 + 0.6 runs past the right edge, the object has no `h`,
  // and a string holds no place.
  for (const region of [[0.2, 0.2, 0.005, 0.3], [0.5, 0.5, 0.6, 0.1], { x: 0, y: 0, w: 1 }, 'all']) {
    expect(red({ check: 'B2', region }).lineRegions).toEqual([undefined])
  }
  // Both warnings fold into one B3. No softened line explains it, so it has a check and an
  // undefined place but no text.
  const soft = parse({ verdict: 'green', warnings: ['soft_b3', 'soft_b3'] })
  expect([soft.lineChecks, soft.lineTexts, soft.lineRegions]).toEqual([['B3'], [], [undefined]])
  expect(parse({ verdict: 'green', page: { set: 'non_beer', size_ml: 5001 } }).pageIdentity).toBeUndefined()
})

test('what is no page is told with the bytes that it was said of', () => {
  expect(parse('not_document')).toMatchObject({ setAsideWhy: 'photo_not_document', setAsideSha: photo.sha })
  expect(parse('not_document', { kind: 'invoice' }).setAsideWhy).toBeUndefined()
})

test('only exactly what was agreed goes to the desk unjudged', () => {
  const review = verdictOf('review')
  expect(parse(review)).toMatchObject({
    why: 'review_required',
    reviewDelivery: { photoPath: 'a.jpg', sha: photo.sha },
  })
  expect(parse({ ...review, warnings: ['closed_day_not_checked'], lines: [] }).why).toBe('review_required')
  // Each entry is laid over an answer that is accepted without it, so it alone must stop the
  // delivery. B3 may wait only under `liquor_type_unresolved`, which isn't the reason here.
  const doubts = [
    { classification: 'guessed' },
    { kind: 'invoice' },
    { warnings: ['closed_day_not_checked', 'other'] },
    {
      checks: [
        { id: 'B1', result: 'pass' },
        { id: 'B1', result: 'pass' },
      ],
    },
    { checks: [{ id: 'B3', result: 'not_checked' }] },
    { lines: [{ text }] },
    { action: { code: 'retake' } },
  ]
  for (const doubt of doubts) expect(parse({ ...review, ...doubt }).reviewDelivery).toBeUndefined()
  expect(parse(review, { qualityOk: false }).reviewDelivery).toBeUndefined()
  expect(parsePrecheckReply(review, photo, { feature: () => false }).reviewDelivery).toBeUndefined()
})
