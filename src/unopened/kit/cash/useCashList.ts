import { useEffect } from 'react'
import type { Load } from '#core/async/Load.ts'
import { useApp } from '#l10n/useApp.ts'
import { CashLists } from '#unopened/money/cash/CashLists.ts'

/** One of the shared lists of cash, kept new for as long as this view stands: `useCashList((lists) => lists.team())`. */
export function useCashList<T>(pick: (lists: CashLists) => Load<T>): Load<T> {
  const lists = useApp().get(CashLists)
  const list = pick(lists)
  useEffect(() => lists.show(list), [lists, list])
  return list
}
