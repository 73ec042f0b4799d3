/*
 * Posts one file as a form and gives back the attachment read from the answer, or undefined when
 * that is missing, refused or unreadable.
 */
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { readSupportAttachment, type SupportAttachment } from './SupportAttachment.ts'

const SECONDS = 60

/** Brings photos and files to the support's server, for its chats and tickets. */
export class SupportUploads extends InApp {
  readonly #server = this.app.get(ServerTransport)

  /** undefined: it isn't there. */
  async upload(file: File): Promise<SupportAttachment | undefined> {
    const form = new FormData()
    form.append('file', file)
    const reply = await this.#server.send({ method: 'POST', path: '/api/support/uploads', form, headSeconds: SECONDS })
    if (!reply.answered || (reply.status !== 200 && reply.status !== 201)) return undefined
    try {
      const fields = new JsonFields(reply.json)
      const one = fields.object('attachment', readSupportAttachment, 'skip')
      // A single attachment wins over a list, of which the first counts; an empty list gives
      // undefined.
      return one ?? fields.list('attachments', readSupportAttachment, 'skip')[0]
    } catch {
      // A body that can't be read counts as a failed upload.
      return undefined
    }
  }
}
