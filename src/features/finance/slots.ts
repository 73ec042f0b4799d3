import { physicalAuditScreen } from '#features/audits/screens.ts'
import { assistantManagersScreen, cashDashboardModern } from '#features/cash/screens.ts'
import { theftDetectionScreen } from '#features/theft/screens.ts'
import { tipsScreen } from '#features/tips/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

interface CashInput {
  readonly shopId: string
  /** Of whoever is signed in. */
  readonly role: string
}

interface FinanceSlots {
  cashDashboard: Door<CashInput, void> | undefined
  assistantManagers: Door<object, void> | undefined
  theftDetection: Door<object, void> | undefined
  tips: Door<object, void> | undefined
  physicalAudit: Door<object, void> | undefined
}

/** What other work puts into the finance home. What is missing has no tile there. */
export const financeSlots: FinanceSlots = {
  cashDashboard: cashDashboardModern,
  assistantManagers: assistantManagersScreen,
  theftDetection: theftDetectionScreen,
  tips: tipsScreen,
  physicalAudit: physicalAuditScreen,
}
