/*
 * Keeps a list of notifications and one record of preferences for each person, in memory. The
 * constructor gives everybody a demo list and the first person his preferences, and shows both as
 * tables to the world. Reading sorts a copy, but the notifications in it are the kept objects, so
 * a caller marks one as read by setting is_read on it. Adding and deleting put a new list in place
 * of the old one.
 */
import { readDateTime } from '#core/time/readTime.ts'
import { refuse } from '../answers.ts'
import { whenAsked } from '../demo.ts'
import { People, type Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { demoNotifications, ownersPreferences } from './demoNotifications.ts'

export interface Notification {
  readonly id: string
  readonly type: string
  readonly category?: string
  readonly title: string
  readonly message: string
  readonly priority: string
  readonly created_at: string
  readonly action_url?: string
  readonly metadata?: object
  /** Some of them have it as text. */
  readonly data?: unknown
  is_read: boolean
}

const DAYS = new Set(['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun', 'daily'])
const TIME = /^([01]\d|2[0-3]):[0-5]\d$/

/** What was announced to whom, and what each wants to be told of. */
export class Notifications {
  /**
   * Functions instead of arrays, so that a demo list can be made on demand while a changed list is
   * simply handed back.
   */
  private readonly lists = new Map<string, () => readonly Notification[]>()
  private readonly preferences = new Map<string, Record<string, unknown>>()
  private readonly clock: World['clock']

  constructor(world: World) {
    this.clock = world.clock
    const people = world.get(People)
    const now = world.clock.now()
    for (const person of people.all) {
      const list = whenAsked(() => demoNotifications(person, world, now))
      this.lists.set(person.id, list)
    }
    const owner = people.all[0]!
    this.keep(owner, ownersPreferences)
    world.shows('notifications', () =>
      people.all.flatMap((person) => this.listOf(person).map((one) => ({ ...one, phone: person.phone }))),
    )
    world.shows('notification_preferences', () =>
      people.all.flatMap(({ id, phone }) => {
        // Whoever has kept no preferences has no row in this table.
        const record = this.preferences.get(id)
        return record ? { ...record, phone } : []
      }),
    )
  }

  /** Newest first. */
  of = (person: Person): readonly Notification[] => this.listOf(person).toSorted((a, b) => timeOf(b) - timeOf(a))

  private listOf = ({ id }: Person): readonly Notification[] => this.lists.get(id)?.() ?? []

  one = (person: Person, id: string): Notification =>
    this.of(person).find((one) => one.id === id) ?? refuse(404, 'Notification not found')

  add(person: Person, notification: Omit<Notification, 'id' | 'is_read' | 'created_at'> & { created_at?: string }) {
    // The order matters: a given created_at replaces the time of now, but id and is_read cannot be
    // given. A caller without a time must leave the key out, since an undefined one would replace
    // the default too.
    const one = { created_at: this.clock.now().toISOString(), ...notification, id: crypto.randomUUID(), is_read: false }
    const list = [...this.listOf(person), one]
    this.lists.set(person.id, () => list)
    return one
  }

  delete(person: Person, id: string): void {
    // An unknown id changes nothing and is not refused here.
    const list = this.listOf(person).filter((one) => one.id !== id)
    this.lists.set(person.id, () => list)
  }

  preferencesOf = ({ id }: Person) => this.preferences.get(id) ?? null

  /** In place of all that was there. */
  keep(person: Person, record: Record<string, unknown>): Record<string, unknown> {
    const reminders = Array.isArray(record.reminders) ? record.reminders : []
    const times = [record.quiet_hours_start, record.quiet_hours_end, ...reminders.map(({ time }) => time)]
    // A missing or null time is fine. "07:30" passes, while "7:30" and "24:00" are refused.
    if (times.some((time) => (time ?? null) !== null && !TIME.test(String(time)))) refuse(400, 'A time is none')
    if (reminders.some(({ days }) => !Array.isArray(days) || days.some((day) => !DAYS.has(day)))) {
      refuse(400, 'A day is none')
    }
    const owned = { id: person.id, tenant_id: person.tenantId, user_id: person.id }
    // The owner's ids come after the record, so a request cannot put its preferences under
    // somebody else's.
    const kept = { ...record, ...owned, updated_at: this.clock.now().toISOString() }
    this.preferences.set(person.id, kept)
    return kept
  }
}

/**
 * An unreadable time counts as 0 and so sorts to the very end.
 */
const timeOf = ({ created_at }: Notification) => readDateTime(created_at)?.getTime() ?? 0
