import { isPdf } from '#core/files/isPdf.ts'
import { safeMediaFileName } from '#core/files/safeMediaFileName.ts'
import { JsonFields } from '#core/json/JsonFields.ts'

const STALE_MS = 6 * 3_600_000
/** What stands before the names under which shared files are kept. */
const CACHE_PREFIX = /^\d+_\d+_/

/** A file that another app has given, as it lies on this phone. */
export type SharedFile = Readonly<ReturnType<typeof readSharedFile>>

function readSharedFile(file: JsonFields) {
  const path = file.text('path')?.trim() ?? ''
  const mimeType = file.text('mime')?.trim() || 'application/octet-stream'
  const lastPart = path.slice(path.lastIndexOf('/') + 1).replace(CACHE_PREFIX, '')
  const name = safeMediaFileName(file.text('name')?.trim() || lastPart, mimeType)
  const isImage = mimeType.startsWith('image/')
  return { path, name, mimeType, isImage, isPdf: isPdf({ mime: mimeType, name }) }
}

/** What the phone could not take over. */
export type SharedSkip = Readonly<ReturnType<typeof readSharedSkip>>

const readSharedSkip = (skip: JsonFields) => ({
  name: skip.text('name')?.trim() ?? '',
  reason: skip.text('why')?.trim() ?? '',
})

/** What another app has shared with this one. */
export class SharedPayload {
  readonly id: string
  readonly receivedAt: number
  /** undefined: nobody was signed in. */
  readonly owner: string | undefined
  readonly text: string
  readonly files: readonly SharedFile[]
  readonly skipped: readonly SharedSkip[]

  private constructor(note: JsonFields, now: Date) {
    this.id = note.text('id') ?? ''
    this.receivedAt = note.number('at') ?? now.getTime()
    this.owner = note.text('owner')
    this.text = note.text('text')?.trim() ?? ''
    this.files = note.list('files', readSharedFile, 'skip').filter(({ path }) => path)
    this.skipped = note.list('skipped', readSharedSkip, 'skip')
  }

  /** undefined: nothing that can be read. */
  static read(note: string, now: Date): SharedPayload | undefined {
    try {
      return new SharedPayload(new JsonFields(JSON.parse(note)), now)
    } catch {
      return undefined
    }
  }

  /** What a chat can take. */
  get acceptedFiles(): readonly SharedFile[] {
    return this.files.filter((file) => file.isImage || file.isPdf)
  }

  get unsupportedFiles(): readonly SharedFile[] {
    return this.files.filter((file) => !file.isImage && !file.isPdf)
  }

  get hasContent(): boolean {
    return this.files.length > 0 || this.text !== ''
  }

  /** Whoever comes back hours later has long sent it another way. */
  isStale(now: Date): boolean {
    return now.getTime() - this.receivedAt > STALE_MS
  }
}
