import { ImageQualityPreflight, type PreflightResult, verdictOf } from './ImageQualityPreflight.ts'

const PATH = '/api/inventory/quality-check'

/** The same for pages of a supplier's bill. Servers that know no check for these take the one for sales. */
export class InventoryImageQualityPreflight extends ImageQualityPreflight {
  protected override readonly mostMs = 2500
  /** Until the app starts again: the server may have learnt it by then. */
  private isMissing = false

  protected override async ask(photo: Blob, signal: AbortSignal): Promise<PreflightResult> {
    if (!this.isMissing) {
      const reply = await this.send(PATH, photo, signal)
      if (!reply.answered || reply.status !== 404) return verdictOf(reply)
      this.isMissing = true
    }
    return super.ask(photo, signal)
  }
}
