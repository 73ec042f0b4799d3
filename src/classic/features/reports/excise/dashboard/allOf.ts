import { oldestOf } from '#core/async/Load.ts'
import type { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import type { Loading } from '#kit/layout/LoadView.tsx'

/** All that both pages of figures show, as one: only when nothing of it can be had, there is nothing to show. */
export function allOf(excise: ExciseProvider): Loading<ExciseProvider> {
  const { dashboard, licenses, dailyReports, securityCodeStats, refreshAll } = excise
  const loads = [dashboard, licenses, dailyReports, securityCodeStats]
  const isThere = loads.every(({ value, hasFailed }) => value !== undefined || hasFailed)
  return {
    value: isThere && loads.some(({ value }) => value !== undefined) ? excise : undefined,
    readAt: oldestOf(loads),
    isLoading: loads.some(({ isLoading }) => isLoading),
    hasFailed: loads.some(({ hasFailed }) => hasFailed),
    failure: loads.find(({ failure }) => failure)?.failure,
    load: refreshAll,
  }
}
