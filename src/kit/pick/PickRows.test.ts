/*
 * Drives a `PickRows` with a clock that the tests move by hand, so typing pauses pass without real
 * waiting. One test holds the answers back and releases an old one after newer typing; the other
 * lets the first load fail and the second succeed.
 */
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { PickRows, type PickSource } from './PickRows.ts'

function picker(source: PickSource<string>) {
  const clock = testClock()
  const rows = new PickRows(new App(testPlatform({ clock })), source)
  rows.start()
  return { clock, rows }
}

test('only the answer for the last text shows, asked once the typing pauses', async () => {
  const asked = new Map<string, (rows: string[]) => void>()
  const search = (query: string) => new Promise<string[]>((answer) => asked.set(query, answer))
  const { clock, rows } = picker({ items: ['all'], search, debounce: 350 })
  rows.type('r')
  await clock.move(350)
  rows.type('ru')
  rows.type('rum')
  // `type('ru')` has already dropped this request, so its late row must not show.
  asked.get('r')?.(['old'])
  await clock.move(350)
  // 'ru' and 'rum' fall into one pause, so only 'rum' is asked. Until its answer comes, `items`
  // stay in view.
  expect([[...asked.keys()], rows.isLoading, rows.value]).toEqual([['r', 'rum'], true, ['all']])
  asked.get('rum')?.(['Old Fort'])
  await clock.move(0)
  expect(rows.value).toEqual(['Old Fort'])
  rows.type('')
  expect([rows.value, rows.isLoading]).toEqual([['all'], false])
})

test('a failed load says so, and is tried again', async () => {
  // `shift` gives undefined to the load of `start()` and the two names to the next one.
  const answers = [undefined, ['Nashik', 'Pune']]
  const { clock, rows } = picker({
    load: async () => answers.shift(),
    filter: (all, query) => all.filter((name) => name.includes(query)),
  })
  await clock.move(0)
  expect([rows.hasFailed, rows.value]).toEqual([true, undefined])
  void rows.load()
  await clock.move(0)
  rows.type('Pu')
  expect([rows.hasFailed, rows.value]).toEqual([false, ['Pune']])
})
