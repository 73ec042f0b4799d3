/*
 * Checks which day a new entry starts with and which marks that day shows for each kind of goods.
 * Days are chosen through dayOfEntry, and the marks follow after load(). The second test moves the
 * clock and begins new states to see which choices outlast the evening.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday, DAY_MS, daysBetween } from '#core/time/businessDay.ts'
import { SetupState } from './SetupState.ts'

test('each day has its own marks, and a range enters yesterday', async () => {
  const made = testApp()
  await signIn(made, '9000000006')
  const { app, world, clock } = made
  const state = new SetupState(app, world.get(Shops).all[0]!.id)
  const end = state.start()
  const today = businessToday(clock.now())
  // Answers the marks for English and beer, in that order. They belong to the chosen day, so it is
  // loaded first.
  const marksOf = async (daysAgo: number) => {
    state.dayOfEntry.chooseDay(addDays(today, -daysAgo))
    await state.load()
    return [state.stateOf('English'), state.stateOf('Beer')]
  }
  expect(await marksOf(8)).toEqual([undefined, 'full'])
  expect(await marksOf(9)).toEqual(['partial', undefined])
  // Shows why day 9 is only partial: of the English sizes a single range was submitted.
  const done = state.statsOf('English').filter((stats) => state.isSubmitted(stats, 'English'))
  expect(done.map(({ range }) => range.label)).toEqual(['750ml (Full)'])
  // Nobody has entered anything on that day: its neighbour's sale is no mark.
  expect(await marksOf(62)).toEqual([undefined, undefined])

  // Without a date, "Custom" keeps the day that was chosen last.
  state.dayOfEntry.choosePreset('Custom')
  expect(state.day).toBe(addDays(today, -62))
  state.dayOfEntry.choosePreset('Last 7 Days')
  expect(state.day).toBe(addDays(today, -1))

  end()
})

test('a day that was picked once is that evening’s alone; "Today" is kept', async () => {
  const made = testApp()
  await signIn(made, '9000000006')
  const { open, world, clock } = made
  // Each call opens the app anew, so a choice found here was kept outside the state.
  const begun = () => new SetupState(open(), world.get(Shops).all[0]!.id)
  const daysAgo = ({ day }: SetupState) => daysBetween(day, businessToday(clock.now()))
  const picked = addDays(businessToday(clock.now()), -5)
  const [first] = [begun()]
  first.dayOfEntry.choosePreset('Custom', picked)
  expect([daysAgo(first), daysAgo(begun())]).toEqual([5, 5])
  await clock.move(7 * DAY_MS)
  // The state that stayed open falls back to yesterday just like a new one.
  expect([daysAgo(first), daysAgo(begun())]).toEqual([1, 1])
  expect(begun().dayOfEntry).toMatchObject({ label: 'Yesterday', stripDate: undefined })
  begun().dayOfEntry.choosePreset('Last 7 Days')
  // Five days after the picked day is the day the test began, now 7 days ago.
  begun().dayOfEntry.chooseDay(addDays(picked, 5))
  expect([daysAgo(begun()), begun().dayOfEntry.rangeLabel]).toEqual([7, 'Last 7 Days'])
  await clock.move(DAY_MS)
  expect([daysAgo(begun()), begun().dayOfEntry.rangeLabel]).toEqual([1, undefined])
  begun().dayOfEntry.choosePreset('Today')
  await clock.move(7 * DAY_MS)
  expect(daysAgo(begun())).toBe(0)
})
