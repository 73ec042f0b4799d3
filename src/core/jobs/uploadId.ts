import { sha256 } from '../ids/sha256.ts'

/**
 * The same pages of the same shop and category always get the same id, so the server reads and bills them once. A phone
 * has room for the bytes of one photo, and not of ten.
 */
export async function uploadIdFor<Page extends Uint8Array<ArrayBuffer> | Blob>(
  pages: readonly Page[],
  shopId: string,
  category: string,
  hash: (page: Page) => Promise<string> = sha256,
): Promise<string> {
  const hashes: string[] = []
  for (const page of pages) hashes.push(await hash(page))
  const digest = await sha256(['register-upload-v1', shopId, category, ...hashes].join('|'))
  return digest.slice(0, 32).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}
