import type { Box, Boxes } from '#platform/boxes/Boxes.ts'
import type { Files } from '#platform/files/Files.ts'

/** What the app and its service worker both know of files that another app has shared. */
export interface SharedNote {
  readonly id: string
  /** Milliseconds since 1970. */
  readonly at: number
  /** Who was signed in then, as "tenant/user". What came while nobody was is for the last one. */
  readonly owner: string | undefined
  readonly text: string
  readonly files: readonly { readonly path: string; readonly name: string; readonly mime: string }[]
  readonly skipped: readonly { readonly name: string; readonly why: SkipReason }[]
}

/** The worker speaks no language: the page says it in the user's. */
export type SkipReason = 'empty' | 'noRoom' | 'replaced'

export const SHARE_FOLDER = 'share_in'
const WAITING = 'waiting'

const shareBox = (boxes: Boxes): Box => boxes.open('share_in')

/** The last share that no group has yet, as JSON. */
export async function readShare(boxes: Boxes): Promise<string | undefined> {
  const note = await shareBox(boxes).get(WAITING)
  return note === undefined ? undefined : String(note)
}

export const writeShare = (boxes: Boxes, note: SharedNote): Promise<void> =>
  shareBox(boxes).put(WAITING, JSON.stringify(note))

export const forgetShare = (boxes: Boxes): Promise<void> => shareBox(boxes).delete(WAITING)

interface Phone {
  readonly boxes: Boxes
  readonly files: Files
}

/** For a share that nobody may open any more. */
export async function dropShare({ boxes, files }: Phone): Promise<void> {
  const note = await readShare(boxes)
  if (note === undefined) return
  await forgetShare(boxes)
  await deleteFiles(files, note)
}

/** What can't be deleted now goes with a later sweep: nobody keeps it. */
export async function deleteFiles(files: Files, note: string): Promise<void> {
  for (const { path } of (JSON.parse(note) as SharedNote).files) await files.delete(path).catch(() => {})
}
