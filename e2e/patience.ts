import { availableParallelism } from 'node:os'
import { Worker } from 'node:worker_threads'
import { expect as pageExpect } from 'playwright/test'

/** How long a processor works on it, at least 1 where a quiet one needs 50 ms. */
function workFor(times: number): number {
  const start = performance.now()
  for (let step = 0, mixed = 1; step < times * 50_000_000; step++) mixed = Math.imul(mixed ^ step, 2_654_435_761)
  return Math.max(1, (performance.now() - start) / times / 50)
}

/** How many processors as quick as that there are now. Other work, and a limit, leave less than the machine has. */
export async function processorsLeft(): Promise<number> {
  const measured = Array.from({ length: availableParallelism() }, () => {
    const code = `require('node:worker_threads').parentPort.postMessage((${workFor})(10))`
    return new Promise<number>((done) => new Worker(code, { eval: true }).once('message', done))
  })
  return (await Promise.all(measured)).reduce((sum, slowness) => sum + 1 / slowness, 0)
}

let slowness = 1

/** So long on a quiet machine; longer where everything takes longer just now. */
export const patient = (ms: number): number => ms * slowness

/** Playwright's own: it waits until a page is as expected. The time only ends what never will be. */
export let expect = pageExpect.configure({ timeout: patient(30_000) })

/** Before each road: a machine may get other work at any moment. */
export function lookHowSlow(): void {
  slowness = workFor(1)
  expect = pageExpect.configure({ timeout: patient(30_000) })
}
