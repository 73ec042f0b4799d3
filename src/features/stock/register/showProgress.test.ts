import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { RegisterDaud } from '#data/stock/register/RegisterDaud.ts'
import { showProgress } from './showProgress.ts'

test('a group looks at once how far its register is, and after each step as long as it is open', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { app, clock } = phone
  let looks = 0
  const group = { isCurrent: true, refresh: async () => void looks++ }
  const step = async () => {
    await app.get(RegisterDaud).startRun('shop', [], 'opening')
    await clock.move(1000)
  }
  await showProgress(group, app)
  await clock.move(1000)
  expect(looks).toBe(1)
  await step()
  expect(looks).toBe(2)
  // Closing alone tells showProgress nothing: it ends at the next change, without another look.
  group.isCurrent = false
  await step()
  expect(looks).toBe(2)
})
