import type { IsoDay } from '#core/time/businessDay.ts'
import type { NewMessage } from './Group.ts'

type Fields = Readonly<Record<string, unknown>>

/** What a notice is about. */
export interface NoticeGround {
  readonly day: IsoDay
  /** The photographed page, a message with one photo. */
  readonly source: { readonly messageId: string; readonly mediaId: string }
  /** The same id for the same name. */
  readonly id: (name: string) => string
}

export interface Notice {
  readonly params?: Fields
  readonly metadata?: Fields
  /** What an app that doesn't know the key shows. */
  readonly body?: string
  readonly attachments?: readonly Fields[]
  /** It answers the page that it is about. */
  readonly isReply?: boolean
}

/**
 * One whole notice of each key, with exactly the fields that the server sends: the default export of `cash.notices.ts`.
 * `over` is laid over its params afterwards; it matters here only where it decides what else there is.
 */
export type Notices = Readonly<Record<string, (about: NoticeGround, over: Fields) => Notice>>

interface NoticeFile {
  readonly default: Notices
}

const found: Record<string, NoticeFile> = import.meta.env
  ? import.meta.glob<NoticeFile>('/backend/**/*.notices.ts', { eager: true })
  : await (await import('../filesOnDisk.ts')).filesOnDisk<NoticeFile>('.notices.ts')

/** All that the desk can say. */
export const notices: Notices = Object.fromEntries(
  Object.keys(found)
    .sort()
    .flatMap((path) => Object.entries(found[path]!.default)),
)

/** As the desk posts it. `over` is laid over its params. */
export function noticeOf(key: string, about: NoticeGround, over: Fields = {}): NewMessage {
  const { params = {}, metadata = {}, body = key, attachments = [], isReply } = notices[key]!(about, over)
  return {
    kind: 'system',
    message_key: key,
    params: { ...params, ...over },
    metadata,
    body,
    attachments: attachments as never,
    reply_to_id: isReply ? about.source.messageId : null,
  }
}
