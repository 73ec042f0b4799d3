/*
 * Shows that a container makes a class's instance on first request, hands the same one to later
 * callers, and shares nothing with another container.
 */
import { expect, test } from 'vitest'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from './App.ts'

class Counter {
  count = 0
}
class Reader {
  readonly counter: Counter
  constructor(app: App) {
    this.counter = app.get(Counter)
  }
}

test('what is shared is made once for each container', () => {
  const app = new App(testPlatform())
  app.get(Counter).count = 3
  expect(app.get(Reader).counter.count).toBe(3)
  expect(new App(testPlatform()).get(Counter).count).toBe(0)
})
