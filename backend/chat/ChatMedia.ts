/*
 * Keeps the files of the chat groups in memory and describes each one by an `Attachment` with its
 * URL. `take` registers an upload after checking it against the group's limits, while `drawn` and
 * `typed` make demo files under ids that the caller chooses. All three write to one map by media
 * id, which `withId` reads and `forget` clears.
 */
import { displaySize, probePage } from '#core/photos/imageHeader.ts'
import { refuse } from '../answers.ts'
import { drawRegisterPage, type PageForm } from '../media/drawRegisterPage.ts'
import type { Group } from './Group.ts'
import { typedPdf } from './typedPdf.ts'

export interface Medium {
  readonly groupId: string
  readonly attachment: Attachment
  /**
   * A function and not the bytes themselves, so that a picture can be drawn only when somebody
   * asks for it.
   */
  readonly bytes: () => Promise<Uint8Array<ArrayBuffer>>
  readonly thumb?: () => Promise<Uint8Array<ArrayBuffer>>
}

export interface Attachment {
  readonly media_id: string
  readonly url: string
  readonly kind: 'image' | 'file'
  readonly name: string
  readonly mime: string
  readonly size: number
  readonly pages?: number
  readonly thumb_url?: string
  readonly width?: number
  readonly height?: number
}

interface NewFile {
  readonly name: string
  readonly mime: string
  readonly bytes: Uint8Array<ArrayBuffer>
  readonly pdfAllowed?: boolean
}

/** Every file that was ever sent to a group, or is still to be. */
export class ChatMedia {
  /** Files that the server has already seen in a check, by their SHA-256. */
  readonly prechecked = new Map<string, Uint8Array<ArrayBuffer>>()
  private readonly all = new Map<string, Medium>()

  /** As a server does with an upload that no message has taken for long. */
  forget = (id: string) => this.all.delete(id)

  /**
   * An id that is unknown or was forgotten ends in a 404, so callers need no check for undefined.
   */
  withId = (id: string): Medium => this.all.get(id) ?? refuse(404, 'No such file')

  take(group: Group, { name, mime, bytes, pdfAllowed = false }: NewFile): Attachment {
    const kind = mime.startsWith('image/') ? 'image' : 'file'
    // A group without a limit takes photos of any size. With a limit of 500 KB, 512000 bytes pass
    // and 512001 do not.
    if (kind === 'image' && group.imageLimitKb && bytes.length > group.imageLimitKb * 1024) {
      refuse(413, { code: 'image_too_large', limit_kb: group.imageLimitKb, error: 'This photo is too large' })
    }
    // Whatever is not an image counts as a file here, and the caller has to allow it explicitly.
    if (kind === 'file' && !pdfAllowed) {
      refuse(403, { code: 'pdf_sharing_disabled', error: 'PDF files are switched off in this group' })
    }
    const id = crypto.randomUUID()
    const photo = probePage(bytes)
    // When `probePage` finds no picture, the file is kept all the same, only without width and
    // height.
    const size = { size: bytes.length, ...(photo && displaySize(photo)) }
    const attachment: Attachment = { media_id: id, url: urlOf(id), kind, name, mime, ...size }
    this.all.set(id, { groupId: group.id, attachment, bytes: async () => bytes })
    return attachment
  }

  /** A picture of the demo world, drawn when somebody looks at it. */
  drawn(groupId: string, id: string, name: string, longSide = 1280, form: PageForm = {}): Attachment {
    // A `longSide` within `form` wins over the parameter, because it is spread later.
    const { mime, width, height, bytes, thumb } = drawRegisterPage(id, { longSide, ...form })
    // The picture is not drawn yet, so its true length is unknown and `size` is a fixed figure.
    const attachment: Attachment = {
      media_id: id,
      url: urlOf(id),
      kind: 'image',
      name,
      mime,
      size: 180_000,
      width,
      height,
    }
    this.all.set(id, { groupId, attachment, bytes, ...(thumb && { thumb }) })
    return attachment
  }

  typed(groupId: string, id: string, name: string, pages = 1): Attachment {
    const url = urlOf(id)
    // With 0 pages the file only begins like a PDF, and the attachment says `pages: 0`.
    const bytes = pages > 0 ? typedPdf(name, pages) : new TextEncoder().encode('%PDF-1.4\nbroken')
    const shape = { kind: 'file', mime: 'application/pdf', size: bytes.length, pages } as const
    const attachment: Attachment = { media_id: id, url, name, ...shape, thumb_url: `${url}/thumb` }
    // The thumbnail is a register page drawn from the same id, not a view of the PDF's own text.
    this.all.set(id, { groupId, attachment, bytes: async () => bytes, thumb: drawRegisterPage(id).bytes })
    return attachment
  }
}

const urlOf = (id: string) => `/api/chat/media/${id}`
