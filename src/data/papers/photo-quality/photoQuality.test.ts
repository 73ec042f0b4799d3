/*
 * Runs both preflight checks against a test server, and the pure functions that turn figures and
 * codes into scores, tiers and issues. The main rule under test is that a check which fails, hangs
 * or finds nobody to ask lets the photo through, with `isServiceAvailable` false to tell this from
 * a real pass. Time moves only through the test clock, so the limit is reached without real
 * waiting.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { overallScore } from '#data/papers/photo-quality/ScanQualityResult.ts'
import { ImageQualityPreflight, readPreflight } from './ImageQualityPreflight.ts'
import { InventoryImageQualityPreflight } from './InventoryImageQualityPreflight.ts'
import { issuesOf, qualityIssuesFromCodes } from './QualityIssue.ts'

const SALESMAN = '9000000006'
const PATH = '/api/sales/smart-sale/preflight/quality-check'
const BILLS = '/api/inventory/quality-check'
const photo = new Blob(['page'])

test('the server says what is wrong with a photo', async () => {
  const tested = testApp()
  const { app, order } = tested
  const check = () => app.get(ImageQualityPreflight).check(photo)
  expect(await check()).toMatchObject({ advisory: false, isServiceAvailable: false })
  await signIn(tested, SALESMAN)
  // A blur of 20 becomes a score of 10, below the 20 that `acceptable` needs, so the tier is
  // `tooBlurry`. Brightness is left out and falls back to 128, which adds no issue about light.
  await order('photo-quality', { answers: [{ advisory: true, severe: true, score: 12.4, issues: ['blur'], blur: 20 }] })
  const bad = await check()
  expect(bad).toMatchObject({ advisory: true, severe: true, score: 12.4, issues: ['blur'], isServiceAvailable: true })
  expect(issuesOf(bad.quality)).toEqual(['blurry'])
  expect(await check()).toMatchObject({ advisory: false, severe: false })
})

// The refusal is turned away by its status in `verdictOf`. The other two come with status 200 and
// make `readPreflight` throw, which `check` catches. Their `advisory: true` must not survive.
test.each([
  ['a refusal', { status: 500 }],
  ['an answer of another kind', { status: 200, body: { advisory: true, issues: 'blur' } }],
  ['a figure that is none', { status: 200, body: { advisory: true, score: 'low' } }],
])('the photo is taken after %s', async (_name, fault) => {
  const tested = testApp()
  await signIn(tested, SALESMAN)
  await tested.order('fail', { path: PATH, ...fault })
  const result = await tested.app.get(ImageQualityPreflight).check(photo)
  expect(result).toMatchObject({ advisory: false, score: 100, issues: [], isServiceAvailable: false })
})

test('nobody waits longer than three seconds, however slowly the photo leaves', async () => {
  let heard = (_: number) => {}
  const hanging = testApp()
  const { fetch } = hanging.platform
  const tested = testApp({
    fetch: (request, onSent) => {
      if (!request.url.includes(PATH)) return fetch(request, onSent)
      heard = onSent ?? heard
      // This promise never settles, so the only thing that can answer is the timer in `check`.
      return new Promise(() => {})
    },
  })
  await tested.app.session.saveSession({ token: 'a', refreshToken: 'b', userId: 'c', tenantId: 'd' } as never)
  let result: unknown
  void tested.app
    .get(ImageQualityPreflight)
    .check(photo)
    .then((given) => {
      result = given
    })
  for (const second of [1, 2]) {
    await tested.clock.move(1000)
    // Reports progress of the upload, which must not push the limit of the whole check further
    // away.
    heard(second)
  }
  expect(result).toBeUndefined()
  // The third second brings the clock to 3000 ms, the value of `mostMs`.
  await tested.clock.move(1000)
  expect(result).toMatchObject({ advisory: false, isServiceAvailable: false })
})

test('a server without a check for bills is asked as for sales, and not a second time for bills', async () => {
  const tested = testApp()
  const { app, order, sent } = tested
  await signIn(tested, SALESMAN)
  const check = () => app.get(InventoryImageQualityPreflight).check(photo)
  await order('photo-quality', { answers: [{ advisory: true }, { advisory: true }] })
  // Only a 404 means that the route is missing. After a 500 the check gives up without asking the
  // route for sales, and the next one tries the route for bills again.
  await order('fail', { path: BILLS, status: 500 })
  expect(await check()).toMatchObject({ advisory: false, isServiceAvailable: false })
  await order('fail', { path: BILLS, status: 404 })
  // The first of these meets the 404 and goes on to the route for sales; the second goes there
  // directly.
  expect([await check(), await check()]).toMatchObject([{ advisory: true }, { advisory: true }])
  const asked = sent.filter((call) => call.endsWith('quality-check'))
  expect(asked).toEqual([BILLS, BILLS, PATH, PATH].map((path) => `POST ${path}`))
})

test('figures and codes become scores and issues', () => {
  const { quality } = readPreflight({ blur: 200, brightness: 128 })
  // 0.4 × 100 for blur, 0.3 × 100 for light, 20 for edges and at most 10 for confidence make 100.
  // Without the last two, 70 remain.
  expect(overallScore(quality)).toBe(100)
  expect(overallScore({ ...quality, hasEdges: false, edgeConfidence: 0 })).toBe(70)
  // Values on both sides of the limits: 70 and 200 are still good, 69 and 201 only acceptable.
  const tiers = [39, 69, 70, 200, 201, 216].map((brightness) => readPreflight({ brightness }).quality.lightingTier)
  expect(tiers).toEqual(['tooDark', 'acceptable', 'good', 'good', 'acceptable', 'tooBright'])
  // The order is that in which `issuesOf` tests, so a change there shows here.
  expect(issuesOf({ ...quality, lightingTier: 'tooDark', edgeCorners: 2, edgeConfidence: 0 })).toEqual([
    'tooDark',
    'noEdges',
    'tooSmall',
  ])
  expect(qualityIssuesFromCodes(['washed_out', 'odd', 'low_resolution', 'tilted'])).toEqual([
    'likelyScreenshot',
    'likelyScreenshot',
    'tilted',
  ])
})
