import type { JsonObject } from '#core/json/JsonFields.ts'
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

/** One message for each file, which the chat shows together. The words stand with the first. */
export function albumMessages({ groupId, replyToId, caption, files }: Album): OutgoingMessage[] {
  const albumId = crypto.randomUUID()
  const placeOf = (index: number) =>
    files.length > 1 ? { album_id: albumId, album_index: index, album_count: files.length } : {}
  return files.map(({ path, clientMsgId, extra }, index) => ({
    groupId,
    clientMsgId,
    body: index === 0 ? caption.trim() : '',
    ...(replyToId && { replyToId }),
    files: [path],
    kaagaz: true,
    metadata: { ...extra, ...placeOf(index) },
  }))
}
