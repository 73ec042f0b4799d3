import type { App } from '#core/App.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { listGroups } from '#data/chat/chat/listGroups.ts'
import type { CashCountReceipt } from '#data/money/cash/count/CashCountReceipt.ts'
import { cashCountScope, takesCashCounts } from '#data/money/cash/count/CashCountScope.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { choose } from '#kit/stack/choose.tsx'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { cashCountScreen } from './doors.ts'

/**
 * Counts a shop's cash for this group, or for one that the user chooses. The count is of `day`, else of today.
 * undefined: the user has sent no count.
 */
export async function openCashCountForGroup(
  app: App,
  { group, shopId, day }: { readonly group?: ChatGroup; readonly shopId?: string; readonly day?: IsoDay },
): Promise<CashCountReceipt | undefined> {
  const isCurrent = app.session.sameAsNow()
  const chosen = group ?? (await groupOfShop(app, shopId))
  if (!chosen || !isCurrent()) return undefined
  const scope = typeof chosen === 'string' ? undefined : cashCountScope(app.session, chosen)
  if (typeof chosen === 'string' || !scope) {
    snack(app.get(Bhasha).configText(typeof chosen === 'string' ? chosen : 'count.no_group'), { tone: 'error' })
    return undefined
  }
  return open(cashCountScreen, { scope, title: chosen.name, day })
}

/** A string is the key of the words that say why there is no group. undefined: the user has closed the choice. */
async function groupOfShop(app: App, shopId: string | undefined): Promise<ChatGroup | string | undefined> {
  const { value } = await listGroups(app.get(ChatApi))
  if (!value) return 'count.open_failed'
  const groups = value.filter((group) => group.shopId === shopId && takesCashCounts(group))
  if (groups.length < 2) return groups[0] ?? 'count.no_group'
  const { forDayClose } = app.get(Bhasha).of(cashTexts)
  const isOfSales = ({ operationalProfile }: ChatGroup) => operationalProfile === 'sales'
  return choose({
    as: 'sheet',
    title: app.get(Bhasha).configText('count.group'),
    options: groups
      .toSorted((a, b) => Number(isOfSales(b)) - Number(isOfSales(a)))
      .map((one) => ({
        value: one,
        label: one.name,
        ...(isOfSales(one) && { sub: forDayClose }),
        testId: `cash-count-group-${one.id}`,
      })),
  })
}
