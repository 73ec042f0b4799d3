import { useEffect } from 'react'
import { AuditLists, type Listed } from '#data/stock/audits/AuditLists.ts'
import { useApp } from '#l10n/useApp.ts'

/** One of the shared lists, kept new for as long as this view stands: `useAuditList((lists) => lists.pending(shopId))`. */
export function useAuditList<List extends Listed>(pick: (lists: AuditLists) => List): List {
  const lists = useApp().get(AuditLists)
  const list = pick(lists)
  useEffect(() => lists.show(list), [lists, list])
  return list
}
