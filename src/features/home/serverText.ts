import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { lastWords } from '#data/chat/chat/notices/lastWords.ts'
import { noticeTexts } from '#data/chat/chat/notices/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'

/** What a message of the server says in the reader's language; "" when it isn't one, or can't be said whole. */
export function serverText(metadata: JsonObject, bhasha: Bhasha): string {
  const text = lastWords(readChatMessage(new JsonFields({ kind: 'system', metadata })), bhasha)
  return text === bhasha.of(noticeTexts).messageIncomplete ? '' : text
}
