import type { ReactNode } from 'react'
import { groupAlbums, type V2Album } from '#data/chat/chat/album.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { TimelineRow, V2SuchiTukda } from '#kit/chat/timeline/TimelineRow.ts'

/** How each thing is drawn. */
export interface RowViews {
  readonly message: (message: ChatMessage) => ReactNode
  /** Without it each photo stands alone. */
  readonly album?: (album: V2Album) => ReactNode
  /** What was deleted keeps its place, and `message` draws it. */
  readonly showsHidden?: boolean
  readonly day: (time: Date) => ReactNode
  readonly unread: (count: number) => ReactNode
}

interface TimelineContent {
  /** Who reads; "" for nobody. */
  readonly me?: string
  /** Oldest first. */
  readonly messages: readonly ChatMessage[]
  /** The unread line stands before this message. */
  readonly firstUnread?: { readonly message: ChatMessage; readonly count: number } | undefined
  /** Above everything. */
  readonly head?: readonly V2SuchiTukda[]
  /** Put among the messages by their time: days, sale sheets. */
  readonly cards?: readonly V2SuchiTukda[]
  /** Below everything. */
  readonly foot?: readonly V2SuchiTukda[]
}

const NONE: readonly V2SuchiTukda[] = []
const NO_ALBUMS: ReadonlyMap<ChatMessage, V2Album> = new Map()

interface Kept {
  readonly row: TimelineRow
  readonly from: ChatMessage | V2Album
  /** The number of the last list that it was put in. */
  list: number
}

export const messageRowKey = ({ clientMsgId, id }: ChatMessage): string => `m-${clientMsgId || id}`

/**
 * Another one as soon as older unread messages are here: whoever looks for the line would find it where it stood before.
 */
export const unreadLineKey = (first: ChatMessage): string => `unread-${messageRowKey(first)}`

/**
 * Turns messages into rows. It keeps what it has made: a row whose message hasn't changed is the same object again, and
 * isn't drawn anew. So is the whole list.
 */
export function rowMaker(views: RowViews): (content: TimelineContent) => readonly TimelineRow[] {
  const rows = new Map<string, Kept>()
  let list = 0
  let newest: readonly TimelineRow[] = []
  const days = new Map<number, V2SuchiTukda>()
  let unread: { readonly count: number; readonly piece: V2SuchiTukda } | undefined
  let grouped: { readonly messages: readonly ChatMessage[]; readonly albums: typeof NO_ALBUMS } | undefined

  /** Cards come and go between the same messages. */
  const albumsOf = (messages: readonly ChatMessage[], me?: string) => {
    if (grouped?.messages !== messages) grouped = { messages, albums: groupAlbums(messages, me) }
    return grouped.albums
  }

  const dayPiece = (time: Date): V2SuchiTukda => {
    const midnight = new Date(time).setHours(0, 0, 0, 0)
    const known = days.get(midnight) ?? { key: `day-${midnight}`, child: views.day(time) }
    days.set(midnight, known)
    return known
  }
  const unreadPiece = (first: ChatMessage, count: number): V2SuchiTukda => {
    const key = unreadLineKey(first)
    if (unread?.piece.key !== key || unread.count !== count)
      unread = { count, piece: { key, child: views.unread(count) } }
    return unread.piece
  }

  const isShown = ({ hidden }: ChatMessage) => !hidden || views.showsHidden

  return ({ messages, firstUnread, head = NONE, cards = NONE, foot = NONE, me }) => {
    const albums = views.album ? albumsOf(messages, me) : NO_ALBUMS
    const waiting = [...cards].sort((a, b) => timeOf(a) - timeOf(b))
    const made: TimelineRow[] = []
    list += 1
    const isNewDay = dayChanges()
    const last = messages.findLast(isShown)
    for (const message of messages) {
      if (!isShown(message)) continue
      const album = albums.get(message)
      const key = album ? `album-${album.key}` : messageRowKey(message)
      const known = rows.get(key)
      if (known?.list === list) continue
      const at = message.createdAt
      const before: V2SuchiTukda[] = made.length ? [] : [...head]
      const isLast = message === last || album?.messages.includes(last!)
      while (waiting.length && (isLast || timeOf(waiting[0]!) <= at.getTime())) before.push(waiting.shift()!)
      if (isNewDay(at)) {
        const midnight = new Date(at).setHours(0, 0, 0, 0)
        const ofThisDay = before.findIndex((piece) => timeOf(piece) >= midnight)
        before.splice(ofThisDay < 0 ? before.length : ofThisDay, 0, dayPiece(at))
      }
      const holdsUnread =
        firstUnread && (firstUnread.message === message || album?.messages.includes(firstUnread.message))
      if (holdsUnread) before.push(unreadPiece(firstUnread.message, firstUnread.count))
      const from = album ?? message
      const isSame = known && isSameSource(known.from, from)
      if (isSame && isSameList(known.row.before, before)) {
        known.list = list
        made.push(known.row)
        continue
      }
      const main = isSame ? known.row.main : { key, child: album ? views.album!(album) : views.message(message) }
      const row = { key, before: before.length ? before : NONE, main, at }
      rows.set(key, { row, from, list })
      made.push(row)
    }
    const alone = made.length ? foot : [...head, ...waiting, ...foot]
    const all = alone.length ? [...made, ...alone.map((main) => ({ key: main.key, before: NONE, main }))] : made
    if (!isSameList(all, newest)) newest = all
    return newest
  }
}

const timeOf = ({ samay }: V2SuchiTukda) => samay?.getTime() ?? 0

/** By the phone's calendar. Reading it is slow, so it is done once a day, not once a message. */
export function dayChanges(): (time: Date) => boolean {
  let [from, to] = [0, 0]
  return (time) => {
    const at = time.getTime()
    if (at >= from && at < to) return false
    from = new Date(time).setHours(0, 0, 0, 0)
    to = new Date(time).setHours(24, 0, 0, 0)
    return true
  }
}

const isSameList = <T>(one: readonly T[], other: readonly T[]): boolean =>
  one.length === other.length && one.every((item, index) => item === other[index])

const isSameSource = (one: ChatMessage | V2Album, other: ChatMessage | V2Album): boolean =>
  one === other ||
  ('messages' in one && 'messages' in other && one.count === other.count && isSameList(one.messages, other.messages))
