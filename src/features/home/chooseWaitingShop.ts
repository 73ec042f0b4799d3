import { choose } from '#kit/stack/choose.tsx'
import type { TextsOf } from '#l10n/texts.ts'
import type { HomeState } from './HomeState.ts'
import type { NamedShop } from './slots.ts'
import type { homeTexts } from './texts/index.ts'

/** The shop whose waiting sales are to be looked at: the only one that has any, or one that the user picks. */
export async function chooseWaitingShop(home: HomeState, t: TextsOf<typeof homeTexts>): Promise<string | undefined> {
  const { shops, scopeShop, pendingSales } = home
  const count = ({ id }: NamedShop) => pendingSales.get(id) ?? 0
  const waiting = scopeShop && count(scopeShop) > 0 ? [scopeShop] : shops.filter((shop) => count(shop) > 0)
  const offered = waiting.length > 0 ? waiting : shops
  if (offered.length < 2) return offered[0]?.id
  return choose({
    as: 'sheet',
    title: t.whoseSales,
    options: offered.map((shop) => ({
      value: shop.id,
      label: shop.name,
      testId: `v2-aapke-liye-${shop.id}`,
      ...(count(shop) > 0 && { sub: t.salesWaitExplained(count(shop)) }),
    })),
  })
}
