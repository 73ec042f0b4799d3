import type { JsonObject } from '#core/json/JsonFields.ts'
import { plainText } from '#core/text/plainText.ts'
import type { ChatMessage } from '../ChatMessage.ts'
import { type NoticeWords, nonEmptyText, noticeWords, objectOrEmpty, type Speech } from './NoticeWords.ts'

/** Nothing when it can't be said whole: half a notice about money is worse than none. */
export type Say = (params: JsonObject, words: NoticeWords, message: ChatMessage) => string | undefined

/** How the notices of one subject read, by the keys that the server gives them. */
export type Notices = Readonly<Record<string, Say>>

/** `data/money/cash/notices/cash.notices.ts` and its like. */
export interface NoticeFile {
  readonly default: Notices
  /** A last line that the subject adds to notices of others. */
  readonly lineBelow?: Say
}

export const messageKey = ({ message_key: key }: JsonObject): string | undefined => nonEmptyText(key)

/** Says notices out of these files. A later file's words come before those of an earlier one. */
export function noticeSpeaker(...found: readonly Readonly<Record<string, NoticeFile>>[]) {
  const files = found.flatMap((some) => Object.values(some))
  const kinds = new Map(files.flatMap((file) => Object.entries(file.default)))
  const below = files.flatMap(({ lineBelow }) => lineBelow ?? [])

  return (message: ChatMessage, speech: Speech): string => {
    const key = messageKey(message.metadata)
    if (!key) return message.body
    const words = noticeWords(speech, message.createdAt)
    const params = objectOrEmpty(message.metadata.params)
    const say = kinds.get(key)
    const text = say?.(params, words, message)
    const more = below.flatMap((line) => line(params, words, message) || [])
    // Of a kind that this app doesn't know, the server's own words are all there is.
    return plainText([text ?? (say ? words.generic : message.body), ...more].join('\n'))
  }
}
