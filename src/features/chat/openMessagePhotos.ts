/*
 * Collects the image addresses of a message, or of its whole album, into one list and opens the
 * viewer at the place of that message.
 */
import { groupAlbums } from '#data/chat/album.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import type { GroupState } from './GroupState.ts'

/** The photos of a message, or of the whole album that it belongs to. */
export function openMessagePhotos(group: GroupState, message: ChatMessage, at: number): void {
  const album = groupAlbums(group.messages).get(message.id)
  const messages = album?.messages ?? [message]
  const photos = messages.flatMap(({ attachments }) =>
    attachments.filter(({ kind, url }) => kind === 'image' && url).map(({ url }) => url),
  )
  const first = album ? album.messages.findIndex(({ id }) => id === message.id) : at
  // findIndex gives -1 when the message isn't in its album's list; the viewer then opens at 0.
  void openPhotos({ ...photoKinds.chat, photos, at: Math.max(0, first) })
}
