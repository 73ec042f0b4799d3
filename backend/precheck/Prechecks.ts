/*
 * Keeps one operation for each page sent to be checked, and plays the check by answering with
 * verdicts that were queued beforehand. take opens an operation or finds it again, find looks one
 * up for later questions, and answer says "running" until its countdown is over and then gives the
 * verdict. Pages are counted in paid by the hash of their photo.
 */
import { sha256 } from '#core/ids/sha256.ts'
import { refuse } from '../answers.ts'
import { ChatMedia } from '../chat/ChatMedia.ts'
import type { World } from '../World.ts'
import { green, type Verdict } from './verdicts.ts'

interface Operation {
  readonly id: string
  readonly personId: string
  readonly shopId: string
  readonly source: string
  readonly verdict: Verdict
  /** How often it still answers that it runs. */
  running: number
}

/** Pages that were sent to be checked before they go into a chat. Each new one costs money. */
export class Prechecks {
  /**
   * Taken from the front, one for each new operation; when it is empty, the page is green.
   */
  readonly ordered: Verdict[] = []
  /** Pages paid for, by the SHA-256 of their photo. */
  readonly paid = new Map<string, number>()
  private readonly operations = new Map<string, Operation>()
  private readonly media: ChatMedia

  constructor(world: World) {
    this.media = world.get(ChatMedia)
    world.shows('prechecks', () => ({ paid: Object.fromEntries(this.paid) }))
  }

  /** The same id again is the same page. */
  async take(order: Pick<Operation, 'id' | 'personId' | 'shopId'>, photo: Blob): Promise<Operation> {
    const bytes = new Uint8Array(await photo.arrayBuffer())
    const source = await sha256(bytes)
    // Looked up only after the last await. From here to the set below nothing else can run, so two
    // requests with the same id can't both be paid for.
    const known = this.operations.get(order.id)
    if (known && known.source !== source) refuse(409, 'This operation is about another photo')
    if (known) return known
    const operation = { ...order, source, verdict: this.ordered.shift() ?? green, running: 1 }
    this.operations.set(order.id, operation)
    // Counts operations, not photos: the same photo under a new id makes this 2.
    this.paid.set(source, (this.paid.get(source) ?? 0) + 1)
    this.media.prechecked.set(source, bytes)
    return operation
  }

  find(order: Pick<Operation, 'id' | 'personId' | 'shopId' | 'source'>): Operation {
    const known = this.operations.get(order.id)
    // A known id isn't enough; person, shop and photo must fit too, and the 404 doesn't tell which
    // one didn't.
    const isMeant = known?.personId === order.personId && known.shopId === order.shopId && known.source === order.source
    return isMeant ? known : refuse(404, 'No such operation')
  }

  answer(operation: Operation): Response {
    const { id, source, verdict } = operation
    const headers = { 'X-Precheck-Source-SHA256': source, 'X-Precheck-Upload-Kept': source }
    if (operation.running > 0) {
      // Asking is what moves it on: running starts at 1, so the first answer is a 202 and the
      // second the verdict.
      operation.running -= 1
      const still = {
        contract: 'tray-precheck-operation-v1',
        state: 'running',
        operation_id: id,
        source_sha256: source,
      }
      return Response.json(still, { status: 202, headers })
    }
    return Response.json(verdict, { headers: { ...headers, 'X-Precheck-Operation-Finished': '1' } })
  }
}
