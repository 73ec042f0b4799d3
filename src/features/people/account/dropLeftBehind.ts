import type { App } from '#core/App.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { dropTraysOf, ownersOfTrays } from '#data/papers/precheck/KeptTrays.ts'

const KEPT_MS = 180 * DAY_MS
const HOUR_MS = 3_600_000

/** The steps that delete what somebody has on this phone for the server. */
export const dropWaitingOf = (app: App, owner: string): readonly (() => Promise<void>)[] => [
  () => app.get(ChatOutbox).discardAllOf(owner),
  () => dropTraysOf(app, owner),
  async () => {
    const { RegisterDaud } = await import('#data/stock/register/RegisterDaud.ts')
    await app.get(RegisterDaud).discardAllOf(owner)
  },
]

/**
 * Photos that a former colleague never got sent would lie on the shop's phone for ever: they go when he hasn't been
 * signed in here for half a year. The days are counted by the server's answers, as a phone's clock may jump by years.
 */
export async function dropLeftBehind(app: App): Promise<void> {
  const { owner } = app.session
  if (!owner) return
  const lastHere = app.platform.boxes.open('last_here')
  const now = app.get(ServerClock).sentNow().getTime()
  await lastHere.put(owner, `${now}`)
  const others = new Set([...(await app.get(ChatOutbox).owners()), ...(await ownersOfTrays(app))])
  for (const other of others) if (!(await lastHere.get(other))) await lastHere.put(other, `${now}`)
  for (const [other, seen] of await lastHere.withPrefix('')) {
    if (other === app.session.owner || now - Number(seen) <= KEPT_MS) continue
    for (const step of dropWaitingOf(app, other)) await step()
    await lastHere.delete(other)
  }
  // Their age is counted by the phone's own clock.
  if (Math.abs(app.platform.clock.now().getTime() - now) < HOUR_MS) await dropHalfDone(app)
}

/** Photos of sales and bills, whoever has begun them: else they lie here until somebody opens the same tool again. */
async function dropHalfDone(app: App): Promise<void> {
  const { SmartSaleDraftService } = await import('#data/sales/smart-sale/SmartSaleDraftService.ts')
  const { SmartPurchaseDraftService } = await import('#data/stock/smart-purchase/SmartPurchaseDraftService.ts')
  const { typedSaleDrafts } = await import('#data/sales/sale-entry/SaleDrafts.ts')
  await app.get(SmartSaleDraftService).cleanupExpiredDrafts()
  await app.get(SmartPurchaseDraftService).removeStaleDrafts()
  await typedSaleDrafts(app).dropExpired()
}
