import type { JsonObject } from '#core/json/JsonFields.ts'
import type { ChatAttachment } from './ChatAttachment.ts'
import type { ChatMessage } from './ChatMessage.ts'

/** Ties a drawing to the photo below it. undefined: this photo can't be drawn on. */
export function photoMarkupSource(
  { id, hidden, sendState }: Pick<ChatMessage, 'id' | 'hidden' | 'sendState'>,
  { kind, mediaId }: Pick<ChatAttachment, 'kind' | 'mediaId'>,
): JsonObject | undefined {
  if (!id || hidden || sendState !== 'sent' || kind !== 'image' || !mediaId) return undefined
  return {
    chat_intent: 'photo_markup',
    markup_source: { contract: 'chat-photo-markup-v1', message_id: id, media_id: mediaId },
  }
}
