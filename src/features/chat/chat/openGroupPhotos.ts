import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { galleryOf, photoKey } from '#data/chat/chat/gallery.ts'
import { chatPhotoViewer } from '#features/papers/photo-viewer/screens.ts'
import { open } from '#kit/stack/open.tsx'
import type { GroupState } from './GroupState.ts'
import { sendDrawing } from './sendDrawing.ts'

/** Every photo of the group, from a tapped one on. `at`: its place among the photos of its message. */
export function openGroupPhotos(group: GroupState, message: ChatMessage, at: number): void {
  const first = galleryOf([message])[at]
  if (!first) return
  const isListed = () => galleryOf(group.messages).some((photo) => photoKey(photo) === photoKey(first))
  void open(chatPhotoViewer, {
    photos: isListed() ? () => galleryOf(group.messages) : () => (group.isCurrent ? [first] : []),
    first,
    loadOlder: async () => group.isCurrent && group.chat.hasMore && (await group.chat.loadOlder()) > 0,
    onReply: (photo) => group.answer(photo.message),
    onDrawn: (photo, drawing) => sendDrawing(group, photo, drawing),
  })
}
