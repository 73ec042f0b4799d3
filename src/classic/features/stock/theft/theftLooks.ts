import type {
  AlertPriority,
  AnomalyType,
  InvestigationStatus,
  SeverityLevel,
} from '#classic/data/stock/theft/theftKinds.ts'

/** How the server's words look on every page that tells of theft. */
export const SYMBOLS: Readonly<Record<AnomalyType, string>> = {
  cash_discrepancy: '💰',
  inventory_mismatch: '📦',
  sales_pattern: '📊',
  return_anomaly: '↩️',
  price_manipulation: '💵',
  void_pattern: '🚫',
  time_anomaly: '⏰',
  employee_behavior: '👤',
}

export const SEVERITY_TONES: Readonly<Record<SeverityLevel, string>> = {
  low: '#10b981',
  medium: '#f59e0b',
  high: '#f97316',
  critical: '#ef4444',
}

export const STATUS_TONES: Readonly<Record<InvestigationStatus, string>> = {
  open: '#ef4444',
  in_progress: '#3b82f6',
  pending_review: '#f59e0b',
  resolved: '#10b981',
  closed: '#6b7280',
  escalated: '#8b5cf6',
}

export const ALERT_TONES: Readonly<Record<AlertPriority, string>> = {
  low: '#6b7280',
  normal: '#3b82f6',
  high: '#f97316',
  urgent: '#ef4444',
}
