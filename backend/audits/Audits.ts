/*
 * Keeps audits and their schedules in two arrays that start with demo data, and changes the
 * entries in place. An audit goes from `start` to `end`; in between, the caller writes figures
 * straight onto the object that `own` hands out. Starting leaves the schedule as it is:
 * `pendingFor` merely hides it while its audit is in progress, and only a completed audit moves
 * `next` on. What a person can look up is cut to his `shopIds`.
 */
import { refuse } from '../answers.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { demoAudits, demoSchedules } from './demoAudits.ts'

export const AUDIT_TYPES = ['cash', 'inventory', 'combined'] as const
export type AuditType = (typeof AUDIT_TYPES)[number]
type Figures = Readonly<Record<string, unknown>>

export interface Audit {
  readonly id: string
  readonly shopId: string
  readonly type: AuditType
  status: 'pending' | 'in_progress' | 'completed' | 'cancelled' | 'missed'
  readonly auditor: Person | undefined
  readonly scheduleId: string | undefined
  readonly scheduledAt: Date
  readonly startedAt: Date | undefined
  completedAt: Date | undefined
  /** As they were sent. */
  cash: Figures | undefined
  stock: Figures | undefined
  notes: string | undefined
}

/**
 * Flat numbers of days, not calendar steps: in a common year, a monthly count due on 31 January is
 * next due on 2 March.
 */
const FREQUENCY_DAYS = { daily: 1, weekly: 7, bi_weekly: 14, monthly: 30, quarterly: 91 } as const

export interface Schedule {
  readonly id: string
  readonly shopId: string
  readonly type: AuditType
  readonly frequency: keyof typeof FREQUENCY_DAYS
  readonly time: string
  isActive: boolean
  next: Date
  readonly createdAt: Date
  updatedAt: Date | undefined
}

const DAY_MS = 86_400_000

/** Counts of drawers and shelves. They note what is missing, and move neither cash nor bottles. */
export class Audits {
  readonly all: Audit[]
  readonly schedules: Schedule[]
  private readonly world: World

  constructor(world: World) {
    this.world = world
    this.all = demoAudits(world)
    this.schedules = demoSchedules(world)
    world.shows('audits', () => this.all.map(({ auditor, ...audit }) => ({ ...audit, phone: auditor?.phone })))
    world.shows('audit_schedules', () => this.schedules)
  }

  /** Newest first. */
  seenBy = (me: Person): Audit[] =>
    this.all.filter(({ shopId }) => me.shopIds.includes(shopId)).sort((a, b) => timeOf(b) - timeOf(a))

  schedulesOf = (me: Person): Schedule[] => this.schedules.filter(({ shopId }) => me.shopIds.includes(shopId))

  /** What should be counted within a day, and isn't being counted. */
  pendingFor(me: Person): Schedule[] {
    // There is no lower bound, so an overdue schedule stays pending however old it is.
    const soon = this.world.clock.now().getTime() + DAY_MS
    const runs = ({ id }: Schedule) =>
      this.all.some(({ scheduleId, status }) => scheduleId === id && status === 'in_progress')
    return this.schedulesOf(me).filter((one) => one.isActive && one.next.getTime() < soon && !runs(one))
  }

  /**
   * Takes `given` as it is: the caller must have checked that the shop and the schedule are this
   * person's.
   */
  start(me: Person, given: Pick<Audit, 'shopId' | 'type' | 'scheduleId' | 'notes'>): Audit {
    const now = this.world.clock.now()
    const audit: Audit = {
      ...given,
      id: crypto.randomUUID(),
      status: 'in_progress',
      auditor: me,
      scheduledAt: now,
      startedAt: now,
      completedAt: undefined,
      cash: undefined,
      stock: undefined,
    }
    this.all.push(audit)
    return audit
  }

  /** Only whoever counts may write; another shop's audit is none of his. */
  own(me: Person, id: string): Audit {
    // Looking through `seenBy` gives an audit of a foreign shop the same 404 as one that doesn't
    // exist. The 403 is for his own shops, and also meets an audit that has no auditor yet.
    const audit = this.seenBy(me).find((one) => one.id === id) ?? refuse(404, 'No such audit')
    return audit.auditor === me ? audit : refuse(403, 'Only its auditor may change an audit')
  }

  end(audit: Audit, status: 'completed' | 'cancelled') {
    audit.status = status
    audit.completedAt = this.world.clock.now()
    if (status !== 'completed') return
    for (const schedule of this.schedules) {
      // Whoever has counted both owes neither.
      const isBoth = audit.type === 'combined' && schedule.shopId === audit.shopId
      if (schedule.id !== audit.scheduleId && !isBoth) continue
      const step = FREQUENCY_DAYS[schedule.frequency] * DAY_MS
      // Steps on until the date lies after the end, so missed runs are skipped, not owed. A daily
      // count 50 hours overdue takes three steps, to 26 and 2 hours ago and then 22 hours ahead,
      // and keeps its time of day.
      while (schedule.next <= audit.completedAt) schedule.next = new Date(schedule.next.getTime() + step)
    }
  }
}

const timeOf = ({ startedAt, scheduledAt }: Audit) => (startedAt ?? scheduledAt).getTime()
