/** The SHA-256 of bytes, or of a text as UTF-8, in lower-case hex. */
export async function sha256(content: string | Blob | BufferSource): Promise<string> {
  const bytes =
    typeof content === 'string'
      ? new TextEncoder().encode(content)
      : content instanceof Blob
        ? await content.arrayBuffer()
        : content
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes))
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('')
}

/** A digest as `sha256` writes it. */
export const isSha256 = (value: unknown): value is string => typeof value === 'string' && /^[0-9a-f]{64}$/.test(value)
