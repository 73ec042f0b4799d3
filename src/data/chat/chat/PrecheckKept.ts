import { InApp } from '#core/InApp.ts'
import { isSha256 } from '#core/ids/sha256.ts'

const MOST = 200
const KEPT_MS = 6_000_000

/** Photos that the server has seen in a check not long ago, by their SHA-256: their bytes need no second journey. */
export class PrecheckKept extends InApp {
  private readonly clock = this.app.platform.clock
  private readonly keptAt = new Map<string, number>()

  keep(sha256: string): void {
    if (!isSha256(sha256)) return
    this.keptAt.set(sha256, this.clock.now().getTime())
    if (this.keptAt.size > MOST) this.keptAt.delete(this.keptAt.keys().next().value!)
  }

  isKept(sha256: string): boolean {
    const keptAt = this.keptAt.get(sha256)
    if (keptAt === undefined) return false
    if (this.clock.now().getTime() - keptAt <= KEPT_MS) return true
    this.keptAt.delete(sha256)
    return false
  }

  remove(sha256: string): void {
    this.keptAt.delete(sha256)
  }
}
