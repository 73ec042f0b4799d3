import { expect as pageExpect } from 'playwright/test'

/** How long a quiet machine takes for the work below. */
const QUIET_MS = 50
let slowness = 1

/** So long on a quiet machine; longer where everything takes longer just now. */
export const patient = (ms: number): number => ms * slowness

/** Playwright's own: it waits until a page is as expected. The time only ends what never will be. */
export let expect = pageExpect.configure({ timeout: patient(30_000) })

/** Slow processors, other work beside it and a limit all let the same work take longer. */
export function lookHowSlow(): void {
  const start = performance.now()
  for (let step = 0, mixed = 1; step < 50_000_000; step++) mixed = Math.imul(mixed ^ step, 2_654_435_761)
  slowness = Math.max(1, (performance.now() - start) / QUIET_MS)
  expect = pageExpect.configure({ timeout: patient(30_000) })
}
