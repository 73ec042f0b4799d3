/*
 * Sums up how the asker's shops stand with licences, fees and excise reports, computed afresh for
 * each request.
 */
import { area } from '../area.ts'
import { ExciseReports } from './ExciseReports.ts'
import { daysLeft, Licences } from './Licences.ts'

/** Counted from the licences and reports of whoever asks. */
export default area((api, world) => {
  api.get('/api/excise/compliance/dashboard', (c) => {
    const me = world.who(c)
    const now = world.clock.now()
    const licences = world.get(Licences)
    const own = licences.seenBy(me)
    // On the expiry day itself daysLeft is 0, so the licence still counts as active and expiring.
    const expired = own.filter((one) => daysLeft(one, now) < 0)
    const unpaid = own.filter(({ id }) => !licences.payments.some(({ licenceId }) => licenceId === id))
    const reports = world.get(ExciseReports).seenBy(me)
    // Reports not yet uploaded give an empty list, which flatMap drops. ISO times in UTC sort as
    // text in time order, so the last is the newest.
    const uploads = reports.flatMap(({ uploadedAt }) => uploadedAt?.toISOString() ?? [])
    const pending = reports.filter(({ uploadedAt }) => !uploadedAt).length
    // One expired licence and two pending reports give 100 - 10 - 1.4 = 88.6; it stops at 0.
    const score = Math.max(0, 100 - 10 * expired.length - 0.7 * pending)
    return Response.json({
      tenant_id: me.tenantId,
      total_shops: me.shopIds.length,
      active_shops: me.shopIds.length,
      active_licenses: own.length - expired.length,
      expiring_licenses: own.filter((one) => daysLeft(one, now) >= 0 && daysLeft(one, now) <= 30).length,
      pending_reports: pending,
      pending_license_fees: unpaid.length,
      overdue_fees_amount: unpaid.filter((one) => expired.includes(one)).reduce((sum, { fee }) => sum + fee, 0),
      compliance_score: Math.round(score * 10) / 10,
      compliance_status: expired.length ? 'License expired' : pending ? 'Reports pending' : 'Compliant',
      last_report_date: uploads.toSorted().at(-1) ?? null,
    })
  })
})
