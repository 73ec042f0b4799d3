import { isPdfPath } from '#core/files/isPdf.ts'
import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'

/** One file of a message. */
export type ChatAttachment = Readonly<ReturnType<typeof readChatAttachment>>

/** Whether the desk gets a paper for review as a picture or as a file. */
export type ChatReviewMediaKind = 'image' | 'file'

export const readChatAttachment = (attachment: JsonFields) => ({
  mediaId: attachment.anyText('media_id') ?? '',
  /** From "/api" on. */
  url: attachment.anyText('url') ?? '',
  /** "image" or "file". */
  kind: attachment.anyText('kind') ?? 'file',
  name: attachment.anyText('name') ?? '',
  mime: attachment.anyText('mime') ?? '',
  /** In bytes. */
  size: attachment.anyWhole('size') ?? 0,
  pages: attachment.anyWhole('pages') ?? 0,
  thumbUrl: attachment.anyText('thumb_url') ?? '',
  width: attachment.anyWhole('width') ?? 0,
  height: attachment.anyWhole('height') ?? 0,
})

export const chatAttachmentJson = (attachment: ChatAttachment): JsonObject => ({
  media_id: attachment.mediaId,
  url: attachment.url,
  kind: attachment.kind,
  name: attachment.name,
  mime: attachment.mime,
  size: attachment.size,
  ...(attachment.pages > 0 && { pages: attachment.pages }),
  ...(attachment.thumbUrl && { thumb_url: attachment.thumbUrl }),
  ...(attachment.width > 0 && { width: attachment.width }),
  ...(attachment.height > 0 && { height: attachment.height }),
})

export { isPdfPath as chatIsPdfPath }
