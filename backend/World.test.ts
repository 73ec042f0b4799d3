import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { World } from './World.ts'

test('areas are found by themselves', async () => {
  const world = new World({ clock: testClock() })
  const answer = await world.fetch(new Request('http://localhost/api/app/version-check'))
  expect(answer.status).toBe(200)
})
