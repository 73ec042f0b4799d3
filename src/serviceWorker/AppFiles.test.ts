/*
 * Plays a row of installations against caches in memory and checks which builds `dropOld` leaves
 * on the phone. `keepAll` gives each build a cache of its own, and `dropOld` moves the mark of the
 * running build. The order of the calls is the test itself: each step starts from the caches that
 * the one before it left.
 */
import { expect, test, vi } from 'vitest'
import { AppFiles } from './AppFiles.ts'

/** A browser's caches, in the order in which they were made. */
function testCaches() {
  const all = new Map<string, Map<string, Response>>()
  const open = async (name: string) => {
    const entries = all.get(name) ?? new Map<string, Response>()
    all.set(name, entries)
    return {
      match: async (key: string) => entries.get(key),
      put: async (key: string, answer: Response) => void entries.set(key, answer),
      delete: async (key: string) => entries.delete(key),
    }
  }
  const match = async (key: string) => [...all.values()].find((entries) => entries.has(key))?.get(key)
  return { all, open, match, keys: async () => [...all.keys()], delete: async (name: string) => all.delete(name) }
}

test('the builds that stay are the one that begins and the one that ran until now, whatever was fetched between', async () => {
  const caches = testCaches()
  vi.stubGlobal('caches', caches)
  // The type matters: a script that came as text/html would be refused as a missing file.
  vi.stubGlobal('fetch', async () => new Response('', { headers: { 'content-type': 'text/javascript' } }))
  const fetched = async (name: string) => {
    const build = new AppFiles([{ url: `assets/${name}.js`, revision: null }])
    await build.keepAll()
    return build
  }
  // The mark lies in the same cache as the files, so the script is picked out by its ending.
  const kept = () => [...caches.all.values()].map((entries) => [...entries.keys()].find((key) => key.endsWith('.js')))
  const first = await fetched('first')
  await first.dropOld()
  await fetched('second')
  const third = await fetched('third')
  // A window with a half-filled form goes on with the first.
  await third.dropOld()
  // Caches were first, second, third. The mark lay in first, so that one stays, though second is
  // newer.
  expect(kept()).toEqual(['/assets/first.js', '/assets/third.js'])

  await fetched('fourth')
  // The server has gone back to an older build.
  await first.dropOld()
  // The mark had moved to third, so fourth goes, which was fetched but never ran.
  expect(kept()).toEqual(['/assets/first.js', '/assets/third.js'])
  await (await fetched('fifth')).dropOld()
  expect(kept()).toEqual(['/assets/first.js', '/assets/fifth.js'])
})
