/*
 * Checks when waiting for a photo ends, using a fake chat whose messages the test replaces by
 * hand.
 */
import { observable, runInAction } from 'mobx'
import { expect, test } from 'vitest'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { sendOwnPhoto } from './sendOwnPhoto.ts'

/** A group in which `sends` says what he does with the camera. */
function chat(sends: (show: (...messages: object[]) => void) => void) {
  const shown = observable.box<readonly object[]>([], { deep: false })
  const show = (...messages: object[]) => runInAction(() => shown.set(messages))
  const group = {
    isCurrent: true,
    // Reading the box here is what lets MobX's when notice new messages.
    get messages() {
      return shown.get()
    },
    answerWithPhotos: async () => sends(show),
  } as unknown as OpenGroup
  const { signal } = new AbortController()
  return { show, ended: sendOwnPhoto(group, { userId: 'me', isOnTop: () => true, signal }) }
}

const common = { localMediaPaths: [], attachments: [], hidden: false, sendState: 'sent' } satisfies Partial<ChatMessage>
const waiting = { ...common, sendState: 'uploading', seq: 0, localMediaPaths: ['slip.jpg'] }
/**
 * In a chat that began empty the newest seq is 0, so 1 counts as new.
 */
const arrived = { ...common, id: '1', seq: 1, senderId: 'me', attachments: [{ kind: 'image' }] }

// The awaited tick lets the camera's end be handled while the slip is still uploading.
test('a slip that waits for the network leads back once the server has it', async () => {
  const { show, ended } = chat((show) => show(waiting))
  await Promise.resolve()
  show(arrived)
  expect(await ended).toBe(true)
})

// The camera closes with nothing sent, so false wins before the 50 ms timer fires.
test('who leaves the camera without a photo isn’t led away when he sends another one later', async () => {
  const { show, ended } = chat(() => {})
  setTimeout(() => show(arrived), 50)
  expect(await ended).toBe(false)
})
