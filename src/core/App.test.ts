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

test('the test database keeps rows and takes back a failed transaction', async () => {
  const { database } = testPlatform()
  const form = { version: 1, create: ['CREATE TABLE rows (id TEXT PRIMARY KEY)'], upgrade: () => [] }
  const rows = await database.open('rows', form)
  await rows.run('INSERT INTO rows VALUES (?)', ['kept'])
  const failed = rows.transaction(async (sql) => {
    await sql.run('INSERT INTO rows VALUES (?)', ['lost'])
    throw new Error('stopped')
  })
  await expect(failed).rejects.toThrow('stopped')
  expect(await (await database.open('rows', form)).all('SELECT id FROM rows')).toEqual([{ id: 'kept' }])
})
