import { sha256 } from '../ids/sha256.ts'

/** The same pages of the same shop and category always get the same id, so the server reads and bills them once. */
export async function uploadIdFor(
  pages: readonly Uint8Array<ArrayBuffer>[],
  shopId: string,
  category: string,
): Promise<string> {
  const hashes = await Promise.all(pages.map(sha256))
  const digest = await sha256(['register-upload-v1', shopId, category, ...hashes].join('|'))
  return digest.slice(0, 32).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}
