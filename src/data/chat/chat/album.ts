import { type ChatAttachment, chatIsPdfPath } from './ChatAttachment.ts'
import type { ChatMessage } from './ChatMessage.ts'

/** Photos that were sent together, each in a message of its own. */
export interface V2Album {
  readonly key: string
  /** What has come of it, or is to go from this phone, in the album's order. */
  readonly messages: readonly ChatMessage[]
  /** How many there are to be. */
  readonly count: number
}

interface Place {
  readonly key: string
  readonly index: number
  readonly count: number
}

/** By each message that belongs to one. Photos that contradict each other stay single messages. `me`: who reads. */
export function groupAlbums(messages: readonly ChatMessage[], me = ''): ReadonlyMap<ChatMessage, V2Album> {
  const found = new Map<string, { message: ChatMessage; place: Place }[]>()
  for (const message of messages) {
    const place = albumPlace(message, me)
    if (!place) continue
    const album = found.get(place.key)
    if (album) album.push({ message, place })
    else found.set(place.key, [{ message, place }])
  }
  const albums = new Map<ChatMessage, V2Album>()
  for (const [key, photos] of found) {
    const { count } = photos[0]!.place
    const isWhole = new Set(photos.map(({ place }) => place.index)).size === photos.length
    if (!isWhole || photos.some(({ place }) => place.count !== count)) continue
    photos.sort((a, b) => a.place.index - b.place.index)
    const album = { key, count, messages: photos.map(({ message }) => message) }
    for (const message of album.messages) albums.set(message, album)
  }
  return albums
}

function albumPlace(message: ChatMessage, me: string): Place | undefined {
  const { metadata, attachments, groupId, sendState, localMediaPaths } = message
  const isWaiting = sendState !== 'sent'
  const senderId = isWaiting ? me : message.senderId
  const { album_id: id, album_index: index, album_count: count } = metadata
  if (typeof id !== 'string' || !id || !Number.isInteger(index) || !Number.isInteger(count)) return undefined
  const place = { key: `${groupId}/${senderId}/${id}`, index: index as number, count: count as number }
  const isPhoto = isWaiting
    ? localMediaPaths.length === 1 && !chatIsPdfPath(localMediaPaths[0]!)
    : attachments.length === 1 && attachments[0]!.kind === 'image'
  const isThere = !message.hidden && (isWaiting || message.id) && senderId && isPhoto
  return isThere && place.count > 1 && place.index >= 0 && place.index < place.count ? place : undefined
}

const ALBUM_KEYS = ['album_id', 'album_index', 'album_count']

/** Whether a photo of an album brings more than itself. */
export function v2SourceHasDetails({ body, replyToId, metadata }: ChatMessage): boolean {
  const isMore = (key: string) => !(key === 'chat_intent' && metadata[key] === 'normal_photo')
  return (
    body.trim() !== '' ||
    Boolean(replyToId) ||
    Object.keys(metadata).some((key) => !ALBUM_KEYS.includes(key) && isMore(key))
  )
}

/** In a message 236 pixels wide, and its height known before it has loaded. */
export function bubblePhotoSize({ width, height }: Pick<ChatAttachment, 'width' | 'height'>) {
  if (width <= 0 || height <= 0) return { width: 236, height: 314.67 }
  return { width: 236, height: Math.round(Math.min(360, Math.max(120, (height * 236) / width))) }
}
