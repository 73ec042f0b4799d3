import { browserDatabases } from '#platform/database/browserDatabases.ts'

/** Milliseconds from the wish for a database to its first answer. */
export default async function openDatabase(): Promise<{ ms: number; kept: string }> {
  const start = performance.now()
  const database = await browserDatabases().open('bench', {
    version: 1,
    create: ['CREATE TABLE rows (id INTEGER PRIMARY KEY, text TEXT)'],
    upgrade: () => [],
  })
  await database.all('SELECT count(*) AS rows FROM rows')
  return { ms: performance.now() - start, kept: database.kept }
}
