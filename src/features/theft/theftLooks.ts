/** What each word of the server is called, and how it looks, on every page that tells of theft. */
export const ANOMALY_TYPES = {
  cash_discrepancy: { label: 'Cash Discrepancy', symbol: '💰' },
  inventory_mismatch: { label: 'Inventory Mismatch', symbol: '📦' },
  sales_pattern: { label: 'Unusual Sales Pattern', symbol: '📊' },
  return_anomaly: { label: 'Suspicious Returns', symbol: '↩️' },
  price_manipulation: { label: 'Price Manipulation', symbol: '💵' },
  void_pattern: { label: 'Void Pattern', symbol: '🚫' },
  time_anomaly: { label: 'Time-Based Anomaly', symbol: '⏰' },
  employee_behavior: { label: 'Employee Behavior', symbol: '👤' },
} as const
/**
 * Taken from the table's keys, so a new entry above extends the type by itself.
 */
export type AnomalyType = keyof typeof ANOMALY_TYPES

/**
 * "as const" keeps each label and tone as a literal and makes the entries read-only to the type
 * checker.
 */
export const SEVERITIES = {
  low: { label: 'Low', tone: '#10b981' },
  medium: { label: 'Medium', tone: '#f59e0b' },
  high: { label: 'High', tone: '#f97316' },
  critical: { label: 'Critical', tone: '#ef4444' },
} as const
/**
 * 'low', 'medium', 'high' or 'critical'. A word from the server has to be checked against the
 * table before it may count as one of these.
 */
export type SeverityLevel = keyof typeof SEVERITIES

/**
 * Tones are shared with the severities: open has that of critical, and resolved that of low. The
 * colour alone doesn't tell which of the two is meant.
 */
export const INVESTIGATION_STATUSES = {
  open: { label: 'Open', tone: '#ef4444' },
  in_progress: { label: 'In Progress', tone: '#3b82f6' },
  pending_review: { label: 'Pending Review', tone: '#f59e0b' },
  resolved: { label: 'Resolved', tone: '#10b981' },
  closed: { label: 'Closed', tone: '#6b7280' },
  escalated: { label: 'Escalated', tone: '#8b5cf6' },
} as const
export type InvestigationStatus = keyof typeof INVESTIGATION_STATUSES

/**
 * Colours only, without labels. The words differ from the severities: normal and urgent stand
 * here, medium and critical there, and low has another tone.
 */
export const ALERT_TONES = { low: '#6b7280', normal: '#3b82f6', high: '#f97316', urgent: '#ef4444' } as const
export type AlertPriority = keyof typeof ALERT_TONES
