import type { DashboardSummary } from '#unopened/homes/dashboard/DashboardSummary.ts'

type Told = Pick<DashboardSummary, 'pendingSales' | 'teamStatus'>

const counted = (n: number, one: string) => `${n} ${one}${n > 1 ? 's' : ''}`

/** What somebody who runs shops should look into. Each of these pages has its own plural of "salesman". */
export function homeAlerts({ pendingSales, teamStatus }: Told, plural: 'salesman' | 'salesmans'): readonly string[] {
  const missing = teamStatus?.totalMissing ?? 0
  return [
    ...(pendingSales > 0 ? [`${counted(pendingSales, 'sale')} pending approval`] : []),
    ...(missing > 0 ? [`${missing} ${missing > 1 ? plural : 'salesman'} missing yesterday's entry`] : []),
  ]
}
