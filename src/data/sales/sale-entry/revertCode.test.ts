/*
 * Checks how the answer to a request for revert codes is read, how long the codes hold, and who
 * may ask for them. The two tables pass plain JSON with a fixed `now` straight to readRevertOtp;
 * the last test goes through an app to the simulated server and looks at the code that it keeps.
 */
import { expect, test } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { RevertCodes } from '#backend/sales/RevertCodes.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { readRevertOtp, requestRevertOtp, secondsLeft } from './revertCode.ts'

const now = new Date('2026-01-15T10:00:00Z')

// A missing, empty or unreadable expires_at gives 600 seconds from now; 59.9 seconds are cut to
// 59, and a time that is past gives 0, never less.
test.each([
  [{ message: null }, '', 600],
  [{ message: 'Sent', expires_at: '' }, 'Sent', 600],
  [{ expires_at: 'not a date' }, '', 600],
  [{ expires_at: '2026-01-15T10:00:59.900Z' }, '', 59],
  [{ expires_at: '2026-01-15T09:00:00Z' }, '', 0],
])('%j holds as long as it says', (json, message, seconds) => {
  const read = readRevertOtp(new JsonFields(json), now)
  expect([read.message, secondsLeft(read, now)]).toEqual([message, seconds])
})

test.each([{ sale_id: 7 }, { message: 7 }, { email_sent: 'yes' }, { phone_sent: 1 }, { expires_at: 7 }])(
  '%j is no answer',
  (json) => expect(() => readRevertOtp(new JsonFields(json), now)).toThrow(),
)

test('codes go to an administrator, for an approved sheet', async () => {
  const phone = testApp()
  const sales = phone.world.get(DailySales).all
  const having = (status: string) => sales.find((sale) => sale.status === status)!.id
  await signIn(phone, '9000000003')
  expect(await requestRevertOtp(phone.app, having('approved'))).toMatchObject({ success: false, statusCode: 403 })
  await signIn(phone, '9000000002')
  expect((await requestRevertOtp(phone.app, having('pending'))).statusCode).toBe(409)
  const { data } = await requestRevertOtp(phone.app, having('approved'))
  expect(data?.message).toBe('OTP sent to s***@example.com and ******0002')
  expect(secondsLeft(data!, phone.clock.now())).toBe(600)
  const [sent] = phone.world.get(RevertCodes).all.values()
  const accepts = (email: string) =>
    phone.world.get(RevertCodes).accepts(sent!.saleId, sent!.userId, { ...sent!, email })
  // A wrong address doesn't use the code up, the right one does: it is accepted only once.
  expect([accepts('no'), accepts(sent!.email), accepts(sent!.email)]).toEqual([false, true, false])
})
