/*
 * Takes the browser's real file storage through writing, listing, reading and deleting. The second
 * test goes to the raw folder instead, because `browserFiles` never leaves a writing open between
 * its write and its close.
 */
import { expect, test } from 'vitest'
import { browserFiles } from './browserFiles.ts'

test('files are found by path, replaced whole, and gone when deleted', async () => {
  const files = browserFiles()
  await files.write('tests/photos/1.jpg', new Blob(['a long first content']))
  await files.write('tests/photos/1.jpg', 'short')
  await files.write('tests/list.txt', new Uint8Array([65, 66]))
  expect(await (await files.read('tests/photos/1.jpg'))?.text()).toBe('short')
  // Sorted because the order of a listing is not part of what is tested.
  expect((await files.list('tests')).map(({ path, size }) => [path, size]).sort()).toEqual([
    ['tests/list.txt', 2],
    ['tests/photos/1.jpg', 5],
  ])
  for (const { path } of await files.list('tests')) await files.delete(path)
  // Even the folders on this path are missing, and deleting must still resolve.
  await files.delete('tests/never/there')
  expect(await files.read('tests/photos/1.jpg')).toBeUndefined()
  expect(await files.list('tests')).toEqual([])
})

test('a file whose writing was cut off isn’t there', async () => {
  const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('files', { create: true })
  // The entry 'half.jpg' exists from here on, but with size 0 until the writing is closed.
  const writing = await (await folder.getFileHandle('half.jpg', { create: true })).createWritable()
  await writing.write('half a ph')
  expect(await browserFiles().read('half.jpg')).toBeUndefined()
  expect((await browserFiles().list()).map(({ path }) => path)).not.toContain('half.jpg')
  await writing.abort()
})
