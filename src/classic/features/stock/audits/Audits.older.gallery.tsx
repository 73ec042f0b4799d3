import { open } from '#kit/stack/open.tsx'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { auditHistoryScreen, physicalAuditScreen } from './screens.ts'

/** Counting a shop's cash and bottles, in the shop that is selected. */
export default function AuditsGallery() {
  const doors = [
    ['Physical Audit', 'open', () => open(physicalAuditScreen)],
    ['Audit History', 'history', () => open(auditHistoryScreen)],
  ] as const
  return <ShopDoors doors={doors} testId="audits" />
}
