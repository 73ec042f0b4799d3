import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'

/** The files of a notice. An address among its words counts only when nothing is attached, and only a safe one. */
export function papersOf({ attachments, metadata }: ChatMessage): readonly ChatAttachment[] {
  const attached = attachments.filter(({ kind, url }) => kind !== 'image' && url)
  const address = typeof metadata.pdf_url === 'string' ? metadata.pdf_url.trim() : ''
  if (attached.length || !address || !isSafe(address)) return attached
  const name = address.slice(address.lastIndexOf('/') + 1)
  const shape = { size: 0, width: 0, height: 0, pages: 0, thumbUrl: '' }
  return [{ mediaId: '', url: address, kind: 'file', name, mime: 'application/pdf', ...shape }]
}

/** One of our own server, or one that nobody can read along the way. */
const isSafe = (address: string): boolean => /^\/(?![/\\])/.test(address) || /^https:\/\/[^/\\@]+\//i.test(address)
