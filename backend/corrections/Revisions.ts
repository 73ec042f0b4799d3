import type { Context } from 'hono'
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'

/** Under which revision the desk has read something. Whoever acts on an older one is refused. */
export class Revisions {
  private readonly rereads = new Map<string, number>()

  /** What is read in several parts has one for each. */
  of(id: string, part = ''): string {
    const name = `${id}${part} read ${this.rereads.get(id) ?? 0}`
    return `${demoId(name)}${demoId(`${name} on`)}`.replaceAll('-', '')
  }

  reread(id: string): void {
    this.rereads.set(id, (this.rereads.get(id) ?? 0) + 1)
  }

  /** The headers of an answer about it; 409 when the caller holds another revision, or a write names none. */
  headers = (c: Context, id: string): { ETag: string } => this.mustHold(c, this.of(id))

  mustHold(c: Context, revision: string): { ETag: string } {
    const tag = `"${revision}"`
    const held = c.req.header('If-Match')
    if (held === undefined ? c.req.method === 'POST' : held !== tag) refuse(409, 'This was read anew')
    return { ETag: tag }
  }
}
