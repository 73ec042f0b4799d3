import { expect, test, vi } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { galleryOf } from '#data/chat/chat/gallery.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { GroupState } from './GroupState.ts'
import { sendDrawing } from './sendDrawing.ts'

test('a drawing answers its photo, but not a notice, and goes nowhere when the photo is gone', async () => {
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  await signIn(phone, '9000000003')
  const { app } = phone
  const group = await salesGroup(app)
  const state = new GroupState(app, { group, hisaabWala: true })
  await state.chat.resync()
  const photo = galleryOf(state.messages).at(-1)!
  connectivity.become('none')
  const draw = (changes: Partial<ChatMessage> = {}) => {
    const message = { ...photo.message, ...changes }
    vi.spyOn(state.chat, 'messageWithId').mockReturnValue(message)
    return sendDrawing(state, photo, { photo: new Blob(['drawn']), caption: 'Yahan' })
  }
  await draw()
  await draw({ kind: 'system' })
  await expect(draw({ hidden: true })).rejects.toThrow('gone')
  const waiting = app.get(ChatOutbox).waiting(group.id)
  expect(waiting.map(({ body, replyToId }) => [body, replyToId])).toEqual([
    ['Yahan', photo.message.id],
    ['Yahan', undefined],
  ])
  const { id, attachments } = photo.message
  const source = { contract: 'chat-photo-markup-v1', message_id: id, media_id: attachments[0]!.mediaId }
  expect(waiting[0]!.metadata).toMatchObject({ chat_intent: 'photo_markup', markup_source: source })
})
