/*
 * Turns the server's JSON about theft into typed, readonly records, and works out from them
 * whether a case is overdue and how far a figure is off. The readers fill in a default for most
 * fields that give nothing, so callers needn't check for gaps, but can't always tell a default
 * from a real value either. Words from a fixed list go through `knownWord` with the tables of
 * `theftKinds.ts`. No reader keeps any state, so they can be called in whatever order.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { knownWord } from '#core/text/knownWord.ts'
import {
  ALERT_PRIORITIES,
  type AlertPriority,
  ANOMALY_TYPES,
  type AnomalyType,
  INVESTIGATION_STATUSES,
  type InvestigationStatus,
  SEVERITIES,
  type SeverityLevel,
} from './theftKinds.ts'

/** One figure of a shop that looks odd to the server. */
export interface Anomaly {
  readonly id: string
  readonly shopName: string | undefined
  readonly type: AnomalyType
  readonly severity: SeverityLevel
  /**
   * 0 also when the server sent none, which looks the same as a figure that is just as expected.
   */
  readonly zScore: number
  /** In rupees, as is what was expected. */
  readonly value: number
  readonly expectedValue: number
  readonly description: string
  readonly employeeName: string | undefined
  readonly productName: string | undefined
  readonly detectedAt: Date
  readonly isAcknowledged: boolean
}

export interface TheftAlert {
  readonly id: string
  readonly priority: AlertPriority
  readonly title: string
  readonly message: string
  readonly anomalyType: AnomalyType
}

/** A case that somebody follows up. */
export interface Investigation {
  readonly id: string
  readonly caseNumber: string
  readonly title: string
  readonly description: string
  readonly status: InvestigationStatus
  /**
   * An empty name is read as `undefined` too, so one check is enough to know that nobody is named.
   */
  readonly assigneeName: string | undefined
  /** In rupees. */
  readonly estimatedLoss: number
  readonly dueDate: Date | undefined
}

export interface TheftSummary {
  readonly activeAnomalies: number
  readonly openInvestigations: number
  /** In rupees. */
  readonly totalEstimatedLoss: number
  readonly totalRecovered: number
}

/** Somebody, or something, of which much looks odd. */
export interface HighRisk {
  readonly id: string
  readonly name: string
  /** Of a person the anomalies, of a product the bottles. */
  readonly count: number
}

/**
 * The names use `||`, so an empty one becomes `undefined`; the other fields use `??`, which keeps
 * an empty text or a 0 as it was sent. Without a time it can read, an anomaly gets the moment of
 * reading, so the same answer read twice may give two different times.
 */
export const readAnomaly = (a: JsonFields): Anomaly => ({
  id: a.text('id') ?? '',
  shopName: a.text('shop_name') || undefined,
  type: knownWord(ANOMALY_TYPES, a.text('type'), 'sales_pattern'),
  severity: knownWord(SEVERITIES, a.text('severity'), 'medium'),
  zScore: a.number('z_score') ?? 0,
  value: a.number('value') ?? 0,
  expectedValue: a.number('expected_value') ?? 0,
  description: a.text('description') ?? '',
  employeeName: a.text('employee_name') || undefined,
  productName: a.text('product_name') || undefined,
  detectedAt: a.anyDateTime('detected_at') ?? new Date(),
  isAcknowledged: a.flag('is_acknowledged') ?? false,
})

/**
 * The fallback for the anomaly's type is the same as in `readAnomaly`; change both together, or an
 * alert and its anomaly may show different kinds.
 */
export const readTheftAlert = (a: JsonFields): TheftAlert => ({
  id: a.text('id') ?? '',
  priority: knownWord(ALERT_PRIORITIES, a.text('priority'), 'normal'),
  title: a.text('title') ?? '',
  message: a.text('message') ?? '',
  anomalyType: knownWord(ANOMALY_TYPES, a.text('anomaly_type'), 'sales_pattern'),
})

/**
 * `dueDate` gets no default, unlike the time of an anomaly: with a made-up one `isCaseOverdue`
 * would sooner or later call the case late. The fallback 'open' keeps a case among those that can
 * be overdue.
 */
export const readInvestigation = (i: JsonFields): Investigation => ({
  id: i.text('id') ?? '',
  caseNumber: i.text('case_number') ?? '',
  title: i.text('title') ?? '',
  description: i.text('description') ?? '',
  status: knownWord(INVESTIGATION_STATUSES, i.text('status'), 'open'),
  assigneeName: i.text('assignee_name') || undefined,
  estimatedLoss: i.number('estimated_loss') ?? 0,
  dueDate: i.anyDateTime('due_date'),
})

/**
 * A total the server leaves out becomes 0 and can't be told from a real nought.
 */
export const readTheftSummary = (s: JsonFields): TheftSummary => ({
  activeAnomalies: s.integer('active_anomalies') ?? 0,
  openInvestigations: s.integer('open_investigations') ?? 0,
  totalEstimatedLoss: s.number('total_estimated_loss') ?? 0,
  totalRecovered: s.number('total_recovered') ?? 0,
})

export const readHighRiskEmployee = (e: JsonFields): HighRisk => ({
  id: e.text('employee_id') ?? '',
  name: e.text('employee_name') ?? '',
  count: e.integer('anomaly_count') ?? 0,
})

/**
 * Shares `HighRisk` with the employees, but `count` comes from another field with another unit, so
 * the two lists can't be ranked together.
 */
export const readHighRiskProduct = (p: JsonFields): HighRisk => ({
  id: p.text('product_id') ?? '',
  name: p.text('product_name') ?? '',
  count: p.integer('units_affected') ?? 0,
})

/**
 * Compares moments, not days: a case due on 5 March at 00:00 is overdue at 10:00 that day, but not
 * yet at 00:00 sharp. Escalated cases and those pending review still count; one without a due date
 * is never late.
 */
export const isCaseOverdue = ({ dueDate, status }: Pick<Investigation, 'dueDate' | 'status'>, now: Date): boolean =>
  dueDate !== undefined && now > dueDate && status !== 'resolved' && status !== 'closed'

/** In percent of what was expected. */
export const variancePercent = ({ value, expectedValue }: Pick<Anomaly, 'value' | 'expectedValue'>): number =>
  expectedValue === 0 ? 0 : ((value - expectedValue) / expectedValue) * 100
