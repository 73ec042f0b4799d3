/*
 * Turns the server's compliance summary into a typed object with the few figures that are kept.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

/** How well the firm keeps the state's rules. */
export interface ComplianceDashboard {
  readonly activeLicenses: number
  readonly pendingReports: number
  /** In percent. */
  readonly complianceScore: number
  readonly complianceStatus: string
  /**
   * The one field here that may be missing, as it is read without `required`.
   */
  readonly lastReportDate: Date | undefined
}

export function readDashboard(e: JsonFields): ComplianceDashboard {
  // Read for the check alone, their values are dropped: the answer must hold these fields even
  // though nothing here shows them.
  e.required('text', 'tenant_id')
  for (const key of ['total_shops', 'active_shops', 'expiring_licenses', 'pending_license_fees'])
    e.required('integer', key)
  e.required('number', 'overdue_fees_amount')
  return {
    activeLicenses: e.required('integer', 'active_licenses'),
    pendingReports: e.required('integer', 'pending_reports'),
    complianceScore: e.required('number', 'compliance_score'),
    complianceStatus: e.required('text', 'compliance_status'),
    lastReportDate: e.dateTime('last_report_date'),
  }
}
