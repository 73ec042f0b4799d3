import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { type GalleryPhoto, galleryOf, photoKey } from '#data/chat/gallery.ts'
import { isSystemLike } from '#data/chat/notices/isSystemLike.ts'
import { photoMarkupSource } from '#data/chat/photoMarkup.ts'
import type { PenResult } from '#features/pen/screens.ts'
import { chatPhotoViewer } from '#features/photo-viewer/screens.ts'
import { open } from '#kit/stack/open.tsx'
import type { GroupState } from './GroupState.ts'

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

/** As an answer to the photo below it. Ends when it is safe on the phone. */
async function sendDrawing(group: GroupState, { message, attachment }: GalleryPhoto, { photo, caption }: PenResult) {
  const metadata = photoMarkupSource(message, attachment)
  if (!metadata || !group.isCurrent) return
  const isAnswerable = message.senderId && !isSystemLike(message)
  await group.chat.sendText(caption, {
    files: [new File([photo], `pen-${crypto.randomUUID()}.jpg`, { type: 'image/jpeg' })],
    ...(isAnswerable && { replyToId: message.id }),
    kaagaz: true,
    metadata,
  })
  group.hasWritten()
}
