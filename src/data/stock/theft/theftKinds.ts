/** The server's words, each with the name of its text. */
export const ANOMALY_TYPES = {
  cash_discrepancy: 'cashDiscrepancy',
  inventory_mismatch: 'inventoryMismatch',
  sales_pattern: 'salesPattern',
  return_anomaly: 'returns',
  price_manipulation: 'priceManipulation',
  void_pattern: 'voids',
  time_anomaly: 'oddTimes',
  employee_behavior: 'behaviour',
} as const
/**
 * Made from the table's keys, which are the server's spelling: a word added there widens this type
 * by itself.
 */
export type AnomalyType = keyof typeof ANOMALY_TYPES

export const SEVERITIES = { low: 'low', medium: 'medium', high: 'high', critical: 'critical' } as const
export type SeverityLevel = keyof typeof SEVERITIES

/**
 * The two spellings differ where a word has two parts: `in_progress` is what the server sends,
 * `inProgress` the name of its text.
 */
export const INVESTIGATION_STATUSES = {
  open: 'open',
  in_progress: 'inProgress',
  pending_review: 'pendingReview',
  resolved: 'resolved',
  closed: 'closed',
  escalated: 'escalated',
} as const
export type InvestigationStatus = keyof typeof INVESTIGATION_STATUSES

/** They show as colours. */
export const ALERT_PRIORITIES = { low: true, normal: true, high: true, urgent: true } as const
/**
 * The values are all `true`, so only the keys tell anything.
 */
export type AlertPriority = keyof typeof ALERT_PRIORITIES
