import { choose } from '#kit/stack/choose.tsx'
import type { HomeState } from './HomeState.ts'
import type { NamedShop } from './slots.ts'

interface Waiting {
  readonly title: string
  /** How much waits, by shop. */
  readonly counts: ReadonlyMap<string, number>
  readonly say: (count: number) => string
  readonly testId: string
}

/** The shop whose waiting sales or cash are to be looked at: the only one that has any, or one that the user picks. */
export async function chooseWaitingShop(home: HomeState, waits: Waiting): Promise<string | undefined> {
  const { title, counts, say, testId } = waits
  const { shops, scopeShop } = home
  const count = ({ id }: NamedShop) => counts.get(id) ?? 0
  const waiting = scopeShop && count(scopeShop) > 0 ? [scopeShop] : shops.filter((shop) => count(shop) > 0)
  const offered = waiting.length > 0 ? waiting : shops
  if (offered.length < 2) return offered[0]?.id
  return choose({
    as: 'sheet',
    title,
    options: offered.map((shop) => ({
      value: shop.id,
      label: shop.name,
      testId: `${testId}-${shop.id}`,
      ...(count(shop) > 0 && { sub: say(count(shop)) }),
    })),
  })
}
