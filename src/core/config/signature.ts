/*
 * Checks a base64 Ed25519 signature from a header against a list of public keys, tried in turn
 * until one fits. A missing or blank header is told apart from a signature that doesn't match.
 */
import { verifyAsync } from '@noble/ed25519'

export type SignatureNatija = 'ok' | 'bad' | 'unsignedRefused'

const KEY_BYTES = 32
const SIGNATURE_BYTES = 64

/** Whether the maker has signed just these bytes. Any of his keys will do; without one nothing is signed. */
export async function checkSignature(
  bytes: Uint8Array,
  header: string | null,
  trustedKeys: readonly string[],
): Promise<SignatureNatija> {
  const written = header?.trim()
  if (!written) return 'unsignedRefused'
  const signature = base64Bytes(written, SIGNATURE_BYTES)
  if (!signature) return 'bad'
  for (const key of trustedKeys) {
    // A key that can't be decoded to 32 bytes is passed over, and the next is tried.
    const publicKey = base64Bytes(key.trim(), KEY_BYTES)
    if (publicKey && (await verifyAsync(signature, bytes, publicKey, { zip215: false }).catch(() => false))) return 'ok'
  }
  return 'bad'
}

function base64Bytes(text: string, length: number): Uint8Array | undefined {
  try {
    // `atob` gives one character per byte, so the character codes are the bytes.
    const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
    return bytes.length === length ? bytes : undefined
  } catch {
    return undefined
  }
}
