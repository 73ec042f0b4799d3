/*
 * Checks how `preflightPhoto` turns a verdict and the user's answer into an outcome. The backend's
 * verdicts are ordered beforehand, and the sheet is closed through the page stack as a user would
 * close it.
 */
import { expect, test, vi } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { preflightPhoto } from './preflightPhoto.ts'
import type { FeedbackAnswer } from './scanQualityFeedback.ts'

const photo = new Blob(['page'])

async function salesman(...answers: object[]) {
  const phone = testApp()
  await signIn(phone, '9000000006')
  await phone.order('photo-quality', { answers })
  return phone
}

test.each([
  ['useAnyway', 'acceptOverride'],
  ['retake', 'retake'],
  [undefined, 'drop'],
] as const)('a doubtful photo is for its user to decide: %s', async (answer: FeedbackAnswer | undefined, outcome) => {
  // `odd` is no known code and is gone from the sheet's issues, while `blur` arrives as `blurry`.
  // The score gets there unrounded.
  const { app } = await salesman({ advisory: true, score: 31.6, issues: ['blur', 'odd'] })
  const checked = preflightPhoto(app, photo, 'smart_sale_camera')
  const sheet = await vi.waitUntil(() => pageStack.open[0])
  expect(sheet.layer.input).toMatchObject({ severe: false, overrideScore: 31.6, overrideIssues: ['blurry'] })
  pageStack.close(sheet, answer)
  expect(await checked).toBe(outcome)
})

test('nobody is asked about a fine photo, one that nobody has looked at, or after he has left', async () => {
  // One answer for each call below, in order: no advice, no service, then a severe photo that
  // nobody waits for.
  const { app } = await salesman({}, { advisory: true, sidecar_available: false }, { advisory: true, severe: true })
  expect(await preflightPhoto(app, photo, 'smart_sale_gallery')).toBe('accept')
  expect(await preflightPhoto(app, photo, 'smart_sale_gallery')).toBe('accept')
  expect(await preflightPhoto(app, photo, 'smart_sale_gallery', () => false)).toBe('drop')
  expect(pageStack.open).toEqual([])
})
