/*
 * Checks that the device decides which platform call gets a file: `share` on a phone, `download`
 * on a computer. The blob is passed in as already loaded.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { shareMediaFile } from './shareMediaFile.ts'

test.each([
  ['a phone', 'share', false],
  ['a computer', 'download', true],
] as const)('%s keeps a file by its %s', async (_device, way, matches) => {
  // `shareMediaFile` asks only for `matches`: true means hover and a fine pointer, so a computer.
  vi.stubGlobal('matchMedia', () => ({ matches }))
  onTestFinished(() => void vi.unstubAllGlobals())
  const ways = { share: vi.fn(async () => 'done' as const), download: vi.fn(async () => 'done' as const) }
  const bill = readChatAttachment(new JsonFields({ name: 'Bill.pdf', url: '/bill' }))
  await shareMediaFile(new App(testPlatform({ share: ways })), bill, new Blob(['%PDF-']))
  expect(ways[way]).toHaveBeenCalledOnce()
})
