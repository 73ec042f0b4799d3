import { apiPath } from '#core/server/apiPath.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'
import { type ChatAttachment, chatIsPdfPath, readChatAttachment } from './ChatAttachment.ts'

const SHORTEST_SECONDS = 60
const LONGEST_SECONDS = 360
const BYTES_PER_SECOND = 25_000

const TYPES: readonly [start: RegExp, type: string][] = [
  [/^ffd8ff/, 'image/jpeg'],
  [/^89504e470d0a1a0a/, 'image/png'],
  [/^52494646.{8}57454250/, 'image/webp'],
  [/^255044462d/, 'application/pdf'],
]

/** By what the bytes are: a photo's name may be wrong. "" when nobody knows. */
export async function mediaTypeOf(content: Blob, name: string): Promise<string> {
  const start = new Uint8Array(await content.slice(0, 12).arrayBuffer())
  const hex = Array.from(start, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return TYPES.find(([known]) => known.test(hex))?.[1] ?? (chatIsPdfPath(name) ? 'application/pdf' : '')
}

export const uploadSeconds = (bytes: number): number =>
  Math.min(LONGEST_SECONDS, SHORTEST_SECONDS + Math.floor(bytes / BYTES_PER_SECOND))

/** Without content the file has vanished from the phone: that is final. */
export async function uploadMedia(
  api: ChatApi,
  { groupId, name, content, generation }: { groupId: string; name: string; content?: Blob; generation: number },
): Promise<ChatApiResult<ChatAttachment>> {
  if (!content) return { status: 422, code: 'file_missing' }
  const form = new FormData()
  form.append('file', new File([content], name, { type: await mediaTypeOf(content, name) }))
  return post(api, groupId, { form, generation, seconds: uploadSeconds(content.size) })
}

/** For a file that the server has already seen: its SHA-256 instead of its bytes. */
export function attachPrechecked(
  api: ChatApi,
  { groupId, name, sha256, generation }: { groupId: string; name: string; sha256: string; generation: number },
): Promise<ChatApiResult<ChatAttachment>> {
  const form = new FormData()
  form.append('precheck_sha256', sha256)
  form.append('filename', name)
  return post(api, groupId, { form, generation, seconds: 20 })
}

const post = (api: ChatApi, groupId: string, more: { form: FormData; generation: number; seconds: number }) =>
  api.call(
    { method: 'POST', path: apiPath`/api/chat/groups/${groupId}/media`, timeoutCode: 'upload_timeout', ...more },
    (answer) => {
      const stored = readChatAttachment(answer)
      if (!stored.mediaId) throw new Error('No file in the answer')
      return stored
    },
  )

/** Where a file of the chat lies, from "/api" on; it needs the token. */
export const mediaPath = (mediaId: string): string => apiPath`/api/chat/media/${mediaId}`
