/*
 * Gives the server's words for anomalies, cases and alerts their symbols and colours. Each table
 * is a Record over a whole union, so a word added to the type won't compile until it has a look
 * here.
 */
import type { AlertPriority, AnomalyType, InvestigationStatus, SeverityLevel } from '#data/stock/theft/theftKinds.ts'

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
  low: 'var(--green-live)',
  medium: 'var(--amber-live)',
  high: 'var(--orange-deep)',
  critical: 'var(--red-live)',
}

export const STATUS_TONES: Readonly<Record<InvestigationStatus, string>> = {
  open: 'var(--red-live)',
  in_progress: 'var(--blue-live)',
  pending_review: 'var(--amber-live)',
  resolved: 'var(--green-live)',
  closed: 'var(--ink-soft)',
  escalated: 'var(--violet-live)',
}

/**
 * A low alert takes the soft ink, not the green of a low severity, so the two tables can't replace
 * each other.
 */
export const ALERT_TONES: Readonly<Record<AlertPriority, string>> = {
  low: 'var(--ink-soft)',
  normal: 'var(--blue-live)',
  high: 'var(--orange-deep)',
  urgent: 'var(--red-live)',
}
