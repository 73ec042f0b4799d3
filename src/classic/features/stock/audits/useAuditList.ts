import { useEffect } from 'react'
import { AuditLists } from '#classic/data/stock/audits/AuditLists.ts'
import type { Load } from '#core/async/Load.ts'
import { useApp } from '#l10n/useApp.ts'

/** One of the shared lists, kept new for as long as this view stands: `useAuditList((lists) => lists.pending(shopId))`. */
export function useAuditList<T>(pick: (lists: AuditLists) => Load<T>): Load<T> {
  const lists = useApp().get(AuditLists)
  const list = pick(lists)
  useEffect(() => lists.show(list), [lists, list])
  return list
}
