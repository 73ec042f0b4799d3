import type { ChatAttachment } from './ChatAttachment.ts'
import type { ChatMessage } from './ChatMessage.ts'

export interface GalleryPhoto {
  readonly message: ChatMessage
  readonly attachment: ChatAttachment
}

/** Every photo of these messages, in their order. */
export const galleryOf = (messages: readonly ChatMessage[]): readonly GalleryPhoto[] =>
  messages.flatMap((message) =>
    message.hidden
      ? []
      : message.attachments
          .filter(({ kind, url }) => kind === 'image' && url)
          .map((attachment) => ({ message, attachment })),
  )

/** The same photo has the same key, whatever else has come or gone. */
export const photoKey = ({ message, attachment }: GalleryPhoto): string =>
  `${message.id || message.clientMsgId} ${attachment.mediaId || attachment.url}`
