/*
 * Reads an attachment from the server's JSON, writes it back in the same field names, and makes
 * its address complete. Missing texts get defaults, so only `size` can be undefined.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

/** A photo or a file that the user or an agent has sent. */
export interface SupportAttachment {
  /** Absolute, or a path on our server. */
  readonly url: string
  readonly name: string
  readonly isImage: boolean
  readonly mime: string
  /** In bytes. */
  readonly size: number | undefined
}

/**
 * Tried on the address when neither kind nor mime tells of an image; the ending must be the very
 * last part.
 */
const IMAGE_NAME = /\.(jpe?g|png|webp|gif)$/i

export function readSupportAttachment(fields: JsonFields): SupportAttachment {
  const [url, mime] = [fields.anyText('url') ?? '', fields.anyText('mime') ?? '']
  const size = fields.value('size')
  return {
    url,
    name: fields.anyText('name') ?? 'file',
    isImage: fields.anyText('kind') === 'image' || mime.startsWith('image/') || IMAGE_NAME.test(url),
    mime,
    size: typeof size === 'number' && !Number.isInteger(size) ? undefined : fields.anyWhole('size'),
  }
}

export const supportAttachmentJson = ({ url, name, isImage, mime, size }: SupportAttachment) => ({
  url,
  name,
  kind: isImage ? 'image' : 'file',
  mime,
  ...(size !== undefined && { size }),
})

/**
 * An empty address stays empty; "a.png" and "/a.png" both get exactly one slash after `server`,
 * which should have none at its end.
 */
export function fullUrl(server: string, { url }: SupportAttachment): string {
  if (!url || url.startsWith('http')) return url
  return server + (url.startsWith('/') ? url : `/${url}`)
}
