/*
 * Runs the whole path from `open` down to a real SQLite in memory: the order of steps, the
 * upgrade, and the move from memory to a file. Each test makes its own databases, so no rows pass
 * from one to another.
 */
import { when } from 'mobx'
import { expect, test } from 'vitest'
import type { DatabaseForm } from './Databases.ts'
import { testDatabases } from './testDatabases.ts'

const notes: DatabaseForm = {
  version: 1,
  create: ['CREATE TABLE notes (id TEXT PRIMARY KEY)'],
  // Not asked for at version 1: a database at 0 takes `create`, and one at 1 is left alone.
  upgrade: () => [],
  moveIn: async (memory, file) => {
    for (const { id } of await memory.all('SELECT id FROM notes')) await file.run('INSERT INTO notes VALUES (?)', [id!])
  },
}
const ids = 'SELECT id FROM notes ORDER BY id'

test('a thrown error takes the whole transaction back, and others wait for its end', async () => {
  const rows = await testDatabases().open('notes', notes)
  // None of the three is awaited here, so only the queue keeps them apart. If 'kept' ran before
  // the rollback, it would be lost together with 'lost'.
  const before = rows.run('INSERT INTO notes VALUES (?)', ['first'])
  const failed = rows.transaction(async (sql) => {
    await sql.run('INSERT INTO notes VALUES (?)', ['lost'])
    throw new Error('stopped')
  })
  const after = rows.run('INSERT INTO notes VALUES (?)', ['kept'])
  await expect(failed).rejects.toThrow('stopped')
  await Promise.all([before, after])
  // 'kept' is there already, so the second insert fails and takes 'new' back with it.
  await expect(
    rows.batch([
      ['INSERT INTO notes VALUES (?)', ['new']],
      ['INSERT INTO notes VALUES (?)', ['kept']],
    ]),
  ).rejects.toThrow('UNIQUE')
  expect(await rows.all(ids)).toEqual([{ id: 'first' }, { id: 'kept' }])
})

test('an upgrade is done whole or not at all', async () => {
  const phone = testDatabases()
  const first = await phone.open('notes', notes)
  await first.run('INSERT INTO notes VALUES (?)', ['a'])
  await first.close()
  const next = (upgrade: string[]) => ({ ...notes, version: 2, upgrade: () => upgrade })
  const add = "ALTER TABLE notes ADD COLUMN body TEXT DEFAULT 'empty'"
  // The column is added before the second statement fails. Had it stayed, adding it again below
  // would fail.
  await expect(phone.open('notes', next([add, 'DROP TABLE missing']))).rejects.toThrow('missing')
  const second = await phone.open('notes', next([add]))
  expect(await second.all('SELECT * FROM notes')).toEqual([{ id: 'a', body: 'empty' }])
})

test('a second window brings its rows along when the files become free', async () => {
  const otherWindow = Promise.withResolvers<void>()
  const phone = testDatabases(otherWindow.promise)
  const rows = await phone.open('notes', notes)
  await rows.run('INSERT INTO notes VALUES (?)', ['from memory'])
  expect(rows.kept).toBe('memory')
  await expect(phone.delete('notes')).rejects.toThrow('Another window')
  otherWindow.resolve()
  // `kept` changes only after the rows are committed to the file.
  await when(() => rows.kept === 'file')
  await rows.close()
  const reopened = await phone.open('notes', notes)
  expect(await reopened.all(ids)).toEqual([{ id: 'from memory' }])
  await phone.delete('notes')
  expect(await (await phone.open('notes', notes)).all(ids)).toEqual([])
})
