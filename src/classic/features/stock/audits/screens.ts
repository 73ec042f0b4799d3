import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Counts a shop's cash and bottles against its books. */
export const physicalAuditScreen = defineScreen(() => import(`./PhysicalAuditScreen.tsx`))
export const auditHistoryScreen = defineScreen(() => import(`./AuditHistoryScreen.tsx`))
