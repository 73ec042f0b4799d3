import { refuse } from '../answers.ts'
import type { Person } from '../people/People.ts'

interface SupportFile {
  readonly person: Person
  readonly file: File
}

const MOST_BYTES = 20 * 1024 * 1024

/** What is attached in chats with the support. */
export class SupportFiles {
  private readonly all = new Map<string, SupportFile>()

  /** Answers what a message says of it. */
  add(person: Person, file: File) {
    if (file.size > MOST_BYTES) refuse(413, 'The file is larger than 20 MB')
    const id = crypto.randomUUID()
    this.all.set(id, { person, file })
    const { name, type: mime, size } = file
    return { url: `/api/support/files/${id}`, name, kind: isImage(file) ? 'image' : 'file', mime, size }
  }

  /** Pictures are for their owner alone. Other files open in a window without a sign-in: nobody guesses their address. */
  answer(id: string, who: () => Person): Response {
    const { person, file } = this.find(id)
    if (isImage(file) && who() !== person) refuse(404, 'No such file')
    return this.response(file)
  }

  /** For the agent's own page. */
  seenByAgent = (id: string): Response => this.response(this.find(id).file)

  private find = (id: string): SupportFile => this.all.get(id) ?? refuse(404, 'No such file')

  /** It may be a page with scripts, and lies at the address of the app. */
  private response = (file: File): Response =>
    new Response(file, {
      headers: {
        'Content-Type': file.type || 'application/octet-stream',
        'Content-Disposition': `inline; filename*=UTF-8''${encodeURIComponent(file.name)}`,
        'X-Content-Type-Options': 'nosniff',
        ...(file.type !== 'application/pdf' && { 'Content-Security-Policy': 'sandbox' }),
      },
    })
}

const isImage = (file: File) => file.type.startsWith('image/')
