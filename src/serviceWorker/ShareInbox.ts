import { safeMediaFileName } from '#core/files/safeMediaFileName.ts'
import {
  deleteFiles,
  readShare,
  SHARE_FOLDER,
  type SharedNote,
  type SkipReason,
  writeShare,
} from '#data/chat/share-in/pendingShare.ts'
import type { Boxes } from '#platform/boxes/Boxes.ts'
import type { Files } from '#platform/files/Files.ts'

interface Phone {
  readonly boxes: Boxes
  readonly files: Files
  /** Who is signed in, as "tenant/user". */
  readonly owner: () => Promise<string | undefined>
}

/** Where the phone's share sheet sends what it was given for this app; `appManifest.ts` says so. */
const ADDRESS = '/share-in'
const LONGEST_NAME = 100

/** Takes what other apps share, and keeps it on this phone until the app opens it. The server never sees it. */
export class ShareInbox {
  private readonly phone: Phone

  constructor(phone: Phone) {
    this.phone = phone
  }

  /** undefined: the request is no share. */
  answer(request: Request): Promise<Response> | undefined {
    const { origin, pathname } = new URL(request.url)
    const isShare = request.method === 'POST' && origin === location.origin && pathname === ADDRESS
    return isShare ? this.take(request) : undefined
  }

  private async take(request: Request): Promise<Response> {
    // A page of the web can send a form here, too. Apps name no origin, or "null", and so does a page that hides its own:
    // what it shares stands in the list as well, and leaves the phone only when somebody taps a group.
    const from = request.headers.get('origin') ?? 'null'
    if (from === 'null' || from === location.origin) {
      await this.keep(request).catch((error) => console.error('What was shared could not be kept', error))
    }
    return Response.redirect(new URL('/', request.url), 303)
  }

  /** The note comes last: one without its files would open an empty list. */
  private async keep(request: Request): Promise<void> {
    const { boxes, files: disk } = this.phone
    const owner = await this.phone.owner().catch(() => undefined)
    const form = await request.formData()
    const at = Date.now()
    const files: SharedNote['files'][number][] = []
    const skipped: SharedNote['skipped'][number][] = []
    const given = form.getAll('files').filter((entry) => entry instanceof File)
    for (const [index, file] of given.entries()) {
      // A form without a file sends an empty one without a name.
      if (!file.name && !file.size) continue
      const path = `${SHARE_FOLDER}/${at}_${index}_/${keptName(file)}`
      const why = await this.write(path, file)
      if (why) skipped.push({ name: file.name, why })
      else files.push({ path, name: file.name, mime: file.type })
    }
    const before = await readShare(boxes)
    // Nobody would know where it has gone.
    if (before) for (const { name } of filesOf(before, owner)) skipped.push({ name, why: 'replaced' })
    const note: SharedNote = { id: crypto.randomUUID(), at, owner, text: textOf(form), files, skipped }
    try {
      await writeShare(boxes, note)
    } catch {
      await deleteFiles(disk, JSON.stringify(note))
      const lost = files.map(({ name }) => ({ name, why: 'noRoom' as const }))
      await writeShare(boxes, { ...note, files: [], skipped: [...lost, ...skipped] })
    }
    if (before) await deleteFiles(disk, before)
  }

  private async write(path: string, file: File): Promise<SkipReason | undefined> {
    if (!file.size) return 'empty'
    try {
      await this.phone.files.write(path, file)
      return undefined
    } catch {
      return 'noRoom'
    }
  }
}

/** Bubble and server show a file by the last part of its path, so that part is its name alone. */
const keptName = ({ name, type }: File) => safeMediaFileName(name, type).slice(-LONGEST_NAME).replace(/^\.*$/, 'file')

function filesOf(note: string, owner: string | undefined): SharedNote['files'] {
  const earlier = JSON.parse(note) as SharedNote
  return earlier.owner === owner ? earlier.files : []
}

/** Browsers share a link as an address of its own, or put it into the text as well. */
function textOf(form: FormData): string {
  const [text, url] = ['text', 'url'].map((name) => String(form.get(name) ?? '').trim()) as [string, string]
  return text.includes(url) ? text : [text, url].filter(Boolean).join('\n')
}
