/*
 * Holds findings, their alerts and the investigation cases in memory, filled from `demoFindings`
 * at the start. An alert points to its finding instead of copying it, so both show the same data.
 * Findings are answered and alerts marked as read by changing these objects in place, while the
 * list of cases stays as it was built.
 */
import { People, type Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { demoFindings } from './demoFindings.ts'

export interface Finding {
  readonly id: string
  readonly shopId: string
  readonly type: string
  readonly severity: string
  readonly value: number
  readonly expected: number
  readonly zScore: number
  readonly text: string
  readonly employee: Person | undefined
  readonly product: { readonly id: string; readonly name: string } | undefined
  /** The shop's name is missing in the answers. */
  readonly isNameless?: boolean
  readonly at: Date
  /**
   * Undefined means still open. Acknowledging and dismissing both fill it.
   */
  answer: { readonly kind: 'acknowledged' | 'dismissed'; readonly by: string; readonly reason?: string } | undefined
}

export interface TheftCase {
  readonly id: string
  readonly shopId: string
  readonly number: string
  readonly title: string
  readonly text: string
  readonly status: string
  readonly assignee: Person | undefined
  readonly loss: number
  readonly recovered: number
  readonly due: Date | undefined
  readonly createdAt: Date
}

export interface FindingAlert {
  readonly id: string
  readonly finding: Finding
  readonly priority: string
  isRead: boolean
}

/**
 * Severity on the left, the alert's priority on the right: a critical finding gives an urgent
 * alert.
 */
const PRIORITIES: Readonly<Record<string, string>> = { low: 'low', medium: 'normal', high: 'high', critical: 'urgent' }

/** What the server has found odd, and what became of it. */
export class TheftFindings {
  /** Newest first, as are the alerts. */
  readonly all: Finding[] = []
  readonly alerts: FindingAlert[] = []
  readonly cases: readonly TheftCase[]

  constructor(world: World) {
    const { findings, alerted, cases } = demoFindings(world, world.get(People))
    this.all.push(...findings)
    // `alert` puts each one in front, so the oldest has to go in first for the newest to end up at
    // the top.
    for (const finding of alerted.toReversed()) this.alert(finding, `alert ${finding.id}`)
    this.cases = cases
    world.shows('theft_anomalies', () => this.all.map(({ employee, ...one }) => ({ ...one, phone: employee?.phone })))
    world.shows('theft_alerts', () => this.alerts.map(({ id, finding, isRead }) => ({ id, about: finding.id, isRead })))
  }

  /**
   * Adds only the alert. The finding has to be put into `all` by the caller.
   */
  alert(finding: Finding, id: string = crypto.randomUUID()): void {
    this.alerts.unshift({ id, finding, priority: PRIORITIES[finding.severity] ?? 'normal', isRead: false })
  }
}
