import type { GalleryPhoto } from '#data/chat/chat/gallery.ts'
import { isSystemLike } from '#data/chat/chat/notices/isSystemLike.ts'
import { photoMarkupSource } from '#data/chat/chat/photoMarkup.ts'
import type { PenResult } from '#features/papers/pen/screens.ts'
import type { GroupState } from './GroupState.ts'

/**
 * As an answer to the photo below it. Ends when it is safe on the phone. Rejects when it isn't, and for a photo that has
 * been deleted meanwhile: the drawing would show it again.
 */
export async function sendDrawing(
  group: GroupState,
  { message: drawnOn, attachment }: GalleryPhoto,
  { photo, caption }: PenResult,
): Promise<void> {
  if (!group.isCurrent) return
  const message = group.chat.messageWithId(drawnOn.id) ?? drawnOn
  const metadata = photoMarkupSource(message, attachment)
  if (!metadata) throw new Error('The photo is gone')
  const isAnswerable = message.senderId && !isSystemLike(message)
  await group.chat.sendText(caption, {
    files: [new File([photo], `pen-${crypto.randomUUID()}.jpg`, { type: 'image/jpeg' })],
    ...(isAnswerable && { replyToId: message.id }),
    kaagaz: true,
    metadata,
  })
  group.hasWritten()
}
