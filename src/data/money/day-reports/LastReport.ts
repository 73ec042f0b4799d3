import { InApp } from '#core/InApp.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type DeclReceipt, readDeclReceipt } from './DeclReceipt.ts'

interface Kept {
  readonly receipt: DeclReceipt
  readonly readAt: Date
}

const nameOf = (shopId: string) => `day-report/${shopId}`

/** The user's own report of each shop's last day, for when the server can't be had: else it would look as if he had sent none. */
export class LastReport extends InApp {
  private readonly memory = this.app.get(OwnMemory)
  private readonly clock = this.app.platform.clock

  keep({ shopId, businessDate, json }: DeclReceipt) {
    const before = this.read(shopId)
    if (before && before.receipt.businessDate > businessDate) return
    this.memory.write(nameOf(shopId), { json, readAt: this.clock.now().getTime() })
  }

  of(shopId: string, day: IsoDay): Kept | undefined {
    const kept = this.read(shopId)
    return kept?.receipt.businessDate === day ? kept : undefined
  }

  private read(shopId: string): Kept | undefined {
    const kept = this.memory.read(nameOf(shopId))
    const receipt = isJsonObject(kept) ? readDeclReceipt(kept.json) : undefined
    return receipt && { receipt, readAt: new Date(Number((kept as { readAt: unknown }).readAt)) }
  }
}
