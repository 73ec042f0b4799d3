/** What each word of the server is called. */
export const ANOMALY_TYPES = {
  cash_discrepancy: 'Cash Discrepancy',
  inventory_mismatch: 'Inventory Mismatch',
  sales_pattern: 'Unusual Sales Pattern',
  return_anomaly: 'Suspicious Returns',
  price_manipulation: 'Price Manipulation',
  void_pattern: 'Void Pattern',
  time_anomaly: 'Time-Based Anomaly',
  employee_behavior: 'Employee Behavior',
} as const
/**
 * Taken from the keys above, so a new entry there widens this type by itself.
 */
export type AnomalyType = keyof typeof ANOMALY_TYPES

/**
 * A scale apart from the priorities of alerts below: "medium" and "critical" exist only here,
 * "normal" and "urgent" only there.
 */
export const SEVERITIES = { low: 'Low', medium: 'Medium', high: 'High', critical: 'Critical' } as const
export type SeverityLevel = keyof typeof SEVERITIES

/**
 * The keys are the values to compare and store, the texts are only for display.
 */
export const INVESTIGATION_STATUSES = {
  open: 'Open',
  in_progress: 'In Progress',
  pending_review: 'Pending Review',
  resolved: 'Resolved',
  closed: 'Closed',
  escalated: 'Escalated',
} as const
export type InvestigationStatus = keyof typeof INVESTIGATION_STATUSES

export const ALERT_PRIORITIES = { low: 'Low', normal: 'Normal', high: 'High', urgent: 'Urgent' } as const
export type AlertPriority = keyof typeof ALERT_PRIORITIES
