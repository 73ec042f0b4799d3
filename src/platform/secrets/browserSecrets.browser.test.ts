/*
 * Runs the secrets against the browser's real storage and cryptography. Each test starts without
 * entries and without a key, so that the first write has to make one.
 */
import { beforeEach, expect, test } from 'vitest'
import { PhoneStore } from '../storage/PhoneStore.ts'
import { browserSecrets } from './browserSecrets.ts'

beforeEach(async () => {
  const store = new PhoneStore()
  await store.change('secrets', (all) => all.clear())
  await store.change('secretKeys', (all) => all.clear())
})

test('two windows that start together read each other’s secrets', async () => {
  const [first, second] = [browserSecrets(new PhoneStore()), browserSecrets(new PhoneStore())]
  // Neither window finds a key at first, so both may make one. If each kept its own, the reading
  // below would fail.
  await Promise.all([first.write('token', 'one'), second.write('device_id', 'two')])
  expect(await first.readAll()).toEqual({ token: 'one', device_id: 'two' })
  expect(await second.read('token')).toBe('one')
  await first.delete('token')
  expect(await second.read('token')).toBeUndefined()
  await second.deleteAll()
  expect(await first.readAll()).toEqual({})
})

test('the disk shows neither value nor key, and an entry opens under its own name only', async () => {
  const store = new PhoneStore()
  const secrets = browserSecrets(store)
  await secrets.write('token', 'same')
  await secrets.write('other', 'same')
  const kept = await (await store.open()).getAll('secrets')
  // Equal values must look different on disk. They are joined to strings because a set compares
  // arrays by identity.
  expect(new Set(kept.map(({ sealed }) => new Uint8Array(sealed).join())).size).toBe(2)
  const [key] = await (await store.open()).getAll('secretKeys')
  await expect(crypto.subtle.exportKey('raw', key!)).rejects.toThrow()
  // The bytes are unchanged, but the name they were sealed with no longer matches.
  await store.change('secrets', (all) => all.put(kept[0]!, 'moved'))
  await expect(secrets.read('moved')).rejects.toThrow()
})
