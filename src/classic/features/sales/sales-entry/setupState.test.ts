import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { SetupState } from './SetupState.ts'

test('each day has its own marks, and a range enters yesterday', async () => {
  const made = testApp()
  await signIn(made, '9000000006')
  const { app, world, clock } = made
  const state = new SetupState(app, world.get(Shops).all[0]!.id)
  const end = state.start()
  const today = businessToday(clock.now())
  const marksOf = async (daysAgo: number) => {
    state.dayOfEntry.chooseDay(addDays(today, -daysAgo))
    await state.load()
    return [state.stateOf('English'), state.stateOf('Beer')]
  }
  expect(await marksOf(8)).toEqual([undefined, 'full'])
  expect(await marksOf(9)).toEqual(['partial', undefined])
  const done = state.statsOf('English').filter((stats) => state.isSubmitted(stats, 'English'))
  expect(done.map(({ range }) => range.label)).toEqual(['750ml (Full)'])
  // Nobody has entered anything on that day: its neighbour's sale is no mark.
  expect(await marksOf(62)).toEqual([undefined, undefined])

  state.dayOfEntry.choosePreset('Custom')
  expect(state.day).toBe(addDays(today, -62))
  state.dayOfEntry.choosePreset('Last 7 Days')
  expect(state.day).toBe(addDays(today, -1))

  end()
})
