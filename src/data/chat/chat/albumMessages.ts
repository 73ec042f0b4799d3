/*
 * Turns one choice of files into messages of one file each, in the order given. Two or more photos
 * also get a shared album id, a place and a count in their metadata, by which `groupAlbums` finds
 * them again; PDFs stay outside the album.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import type { OutgoingMessage } from './OutgoingMessage.ts'

interface AlbumFile {
  readonly path: string
  readonly clientMsgId: string
  readonly extra?: JsonObject
}

interface Album {
  readonly groupId: string
  readonly replyToId?: string | undefined
  readonly caption: string
  readonly files: readonly AlbumFile[]
}

/** One message for each file. The chat shows the photos together; the words stand with the first of all. */
export function albumMessages({ groupId, replyToId, caption, files }: Album): OutgoingMessage[] {
  const albumId = crypto.randomUUID()
  const photos = files.filter(({ path }) => !chatIsPdfPath(path))
  // Places count photos only: of a.jpg, b.pdf and c.jpg, the last has index 1 of 2. A gap would
  // make the album look incomplete.
  const placeOf = (file: AlbumFile) =>
    photos.length > 1 && photos.includes(file)
      ? { album_id: albumId, album_index: photos.indexOf(file), album_count: photos.length }
      : {}
  // The place is spread after `extra`, so album keys in there can't displace it.
  return files.map((file, index) => ({
    groupId,
    clientMsgId: file.clientMsgId,
    body: index === 0 ? caption.trim() : '',
    ...(replyToId && { replyToId }),
    files: [file.path],
    kaagaz: true,
    metadata: { ...file.extra, ...placeOf(file) },
  }))
}
