import { isSha256, sha256 } from '#core/ids/sha256.ts'
import type { Answered } from '#core/server/ServerRequest.ts'
import { failUnless } from './CorrectionReplyFailure.ts'

const SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]

export interface PngPicture {
  readonly bytes: Uint8Array<ArrayBuffer>
  readonly sha256: string
}

/** The picture that was sent, whole: what somebody confirms by it must be what the server has drawn. */
export async function readPng({ headers, bytes }: Answered): Promise<PngPicture> {
  const said = headers.get('X-Content-SHA256') ?? ''
  const isPng =
    headers.get('Content-Type')?.startsWith('image/png') && SIGNATURE.every((byte, at) => bytes[at] === byte)
  failUnless(Boolean(isPng) && isSha256(said) && (await sha256(bytes)) === said, 'unavailable')
  return { bytes, sha256: said }
}
