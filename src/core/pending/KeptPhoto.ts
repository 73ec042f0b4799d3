import type { Files } from '#platform/files/Files.ts'

/** A photo that lay on the phone with what was typed. */
export interface KeptPhoto {
  readonly path: string
  readonly photo: Blob
}

/** Those that the phone still has. */
export async function readKeptPhotos(files: Files, paths: readonly string[]): Promise<readonly KeptPhoto[]> {
  const found = await Promise.all(paths.map((path) => files.read(path).catch(() => undefined)))
  return paths.flatMap((path, at) => (found[at] ? [{ path, photo: found[at] }] : []))
}
