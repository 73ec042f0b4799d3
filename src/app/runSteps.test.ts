/*
 * Checks how `runSteps` treats failing steps: neither fault stops the steps after it, only the one
 * whose code couldn't be fetched runs again later, and nothing runs once the visitor has left.
 */
import { expect, test, vi } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { runSteps } from './runSteps.ts'

test('a step whose code could not be fetched comes later, and any other fault only costs that step', async () => {
  const { app, clock } = testApp()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const ran: string[] = []
  // Holds one fault, so `fetched` fails on its first run and succeeds on the second.
  const faults = [new TypeError('Failed to fetch dynamically imported module: /assets/soon.js')]
  const step = (name: string, work = () => {}) => ({
    name,
    run: () => {
      ran.push(name)
      work()
    },
  })
  const fetched = step('fetched', () => {
    const fault = faults.pop()
    if (fault) throw fault
  })
  const broken = step('broken', () => {
    throw new Error('broken')
  })
  let isSignedIn = true
  await runSteps(app, [fetched, broken, step('last')], () => isSignedIn)
  // `splice(0)` also empties `ran`, so the next check sees only later runs.
  expect(ran.splice(0)).toEqual(['fetched', 'broken', 'last'])
  await clock.move(60_000)
  expect(ran.splice(0)).toEqual(['fetched'])

  isSignedIn = false
  await runSteps(app, [step('of somebody who has left')], () => isSignedIn)
  expect(ran).toEqual([])
})
