/*
 * Checks whose lines, calls and counts LogReader gives out as one person signs in after another on
 * the same phone. The manager's entries are written and read first, and then the same questions
 * are asked for the salesman.
 */
import { expect, test } from 'vitest'
import { callLog } from '#core/logging/callLog.ts'
import { LoggingService } from '#core/logging/LoggingService.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { LogReader } from './LogReader.ts'

test('one sees his own lines and calls and those of nobody, never those of the last person', async () => {
  const phone = testApp()
  const { app } = phone
  const [log, reader] = [app.get(LoggingService), app.get(LogReader)]
  await log.init()
  app.get(ServerTransport).observe(callLog(app))
  // Written before anybody signs in, so it has no owner and must still be found for the second
  // person below.
  log.info('Early', 'nobody is here')
  await signIn(phone, '9000000003')
  await app.get(ApiClient).get('/api/shops')
  log.error('Sales', 'of the manager')
  const messages = async (filter = {}) =>
    (await reader.lines({ search: '', ...filter }, 0, 50)).map(({ message }) => message)
  expect(await messages({ level: 'error' })).toEqual(['of the manager'])
  const [call] = await reader.calls()
  expect(call).toMatchObject({ method: 'GET', status_code: 200 })
  expect((await reader.call(call!.id))?.response_body).toContain('Balaji')

  await signIn(phone, '9000000006')
  log.info('Sales', 'of the SALESMAN')
  expect(await reader.calls()).toEqual([])
  // Even with the right id, the call of the person before is not handed out.
  expect(await reader.call(call!.id)).toBeUndefined()
  expect(await messages({ search: 'of the' })).toEqual(['of the SALESMAN'])
  // The search alone would match in any case, but a tag must match whole, and "Sale" is only part
  // of "Sales".
  expect(await messages({ search: 'SALES', tag: 'Sale' })).toEqual([])
  expect(await messages()).toContain('nobody is here')
  expect((await reader.sessions()).filter(({ isCurrent }) => isCurrent)).toHaveLength(1)
  // The only error was the manager's, and a level without lines is left out rather than given as
  // 0.
  expect(await reader.countsByLevel()).not.toHaveProperty('error')
  expect(await reader.tags()).toEqual(['Early', 'LoggingService', 'Sales'])
})
