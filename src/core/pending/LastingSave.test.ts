/*
 * Checks what becomes of an entry whose sending got no clear answer, when its form is used again
 * or another is opened on the same phone. `lost` makes that entry; the tests then move the clock
 * or open a second form, which has to call `bringBack` before it knows of it.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { LastingSave } from './LastingSave.ts'
import type { Look } from './SureSave.ts'

const HOUR_MS = 3_600_000

/** A form whose first try gets no answer. */
async function lost(look: Look) {
  const clock = testClock()
  const app = new App(testPlatform({ clock }))
  await app.session.saveSession({ token: 't', userId: 'me', userName: '', email: '', role: 'manager' })
  const ids: string[] = []
  // The first save must find out nothing, or it wouldn't end as 'unknown'. The rules call `seen`
  // anew each time, so the `look` set afterwards holds for `first` and for later forms.
  let seen: Look = async () => undefined
  const open = () =>
    new LastingSave(app, {
      form: 'tip',
      place: '',
      read: (json) => ({ amount: json.required('number', 'amount') }),
      send: async (_: { amount: number }, id) => {
        ids.push(id)
        return new ApiResponse({ success: false })
      },
      look: () => seen(),
    })
  const first = open()
  expect(await first.save(async () => ({ amount: 5 }))).toBe('unknown')
  seen = look
  return { clock, open, first, ids }
}

const there: Look = async () => [{ id: 'x' }]
// 23 and 25 hours lie on both sides of `DAY_MS`: only from a day on does `bringBack` look by
// itself, and give up what stays unclear.
test.each<[string, Look, number, boolean]>([
  ['an equal one stands there, and nobody knows whose', there, 23, true],
  ['the same, a day later', there, 25, false],
  ['it isn’t there', async () => [], 25, true],
  ['nobody can look', async () => undefined, 25, true],
])('what is in doubt comes back until nobody will ever know: %s', async (_, look, hours, comesBack) => {
  const { clock, open } = await lost(look)
  await clock.move(hours * HOUR_MS)
  const next = open()
  await next.bringBack()
  expect([next.saving.locked, next.saving.hasLostEarlier]).toEqual([comesBack, !comesBack])
  // And then it is over.
  expect(Boolean(await open().bringBack())).toBe(comesBack)
})

test('what others have moved since ends with its form, and bars no other entry', async () => {
  const { open, first } = await lost(async () => ({ isDone: undefined }))
  // `comesBack` is read before the second save, whose look clears the kept entry. The 6 is never
  // read, as the form still holds the 5.
  expect([first.saving.comesBack, await first.save(async () => ({ amount: 6 }))]).toEqual([true, 'unknown'])
  expect([first.saving.comesBack, first.saving.locked, await open().bringBack()]).toEqual([false, true, undefined])
})

test('each try, also after a restart, goes out under the id with which the entry began', async () => {
  // An empty list says that nothing has arrived, so each further save sends again: one in `lost`,
  // two here.
  const { open, first, ids } = await lost(async () => [])
  await first.save(async () => ({ amount: 5 }))
  const next = open()
  await next.bringBack()
  await next.save(async () => ({ amount: 5 }))
  expect([ids.length, new Set(ids).size]).toEqual([3, 1])
})
