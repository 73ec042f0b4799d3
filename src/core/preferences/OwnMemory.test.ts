/*
 * Checks that `keepOnlyOwn` removes what is stored under another owner and leaves the entry of
 * whoever is signed in, which `read` still finds.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '../testApp.ts'
import { OwnMemory } from './OwnMemory.ts'

test('a start deletes what others have seen here, also when their session ended before anybody asked', async () => {
  const { app, platform, ...phone } = testApp()
  await signIn({ app, ...phone }, '9000000003')
  const { owner } = app.session
  // Stored after the sign-in, so no change of session follows that could remove it before the
  // explicit call.
  platform.preferences.setString('own/cash', JSON.stringify({ owner: 'somebody/else', value: 5000 }))
  platform.preferences.setString('own/sales', JSON.stringify({ owner, value: 9000 }))
  const memory = app.get(OwnMemory)
  memory.keepOnlyOwn()
  expect(['cash', 'sales'].map((name) => platform.preferences.getString(`own/${name}`, ''))).toEqual([
    '',
    JSON.stringify({ owner, value: 9000 }),
  ])
  expect(memory.read('sales')).toBe(9000)
})
