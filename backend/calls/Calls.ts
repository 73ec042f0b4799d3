/*
 * Runs calls from the first ring to the end and keeps a record of each. A call begins with a
 * notice to the callee's open apps and phones, then both sides join with the room token and their
 * messages are passed across. Presence lines, which only show who is reachable, are separate from
 * the lines of a call. A call counts as running while it is in the live list, and every way of
 * ending goes through one method that takes it out first.
 */
import { refuse } from '../answers.ts'
import type { ServerSocket } from '../LiveSockets.ts'
import { fullName, type Person } from '../people/People.ts'
import { Pushes } from '../push/Pushes.ts'
import type { World } from '../World.ts'
import { demoCalls } from './demoCalls.ts'

export interface CallRecord {
  readonly id: string
  readonly caller: Person
  readonly callee: Person
  readonly type: string
  status: 'ringing' | 'answered' | 'missed' | 'no_answer' | 'canceled' | 'declined' | 'busy'
  readonly startedAt: Date
  answeredAt?: Date
  endedAt?: Date
  endReason?: string
}

type Role = 'caller' | 'callee'

/** One that rings or runs. Each side has at most one line that counts. */
interface LiveCall {
  readonly record: CallRecord
  readonly roomToken: string
  readonly lines: Partial<Record<Role, ServerSocket>>
}

const CALLER_WITHIN_MS = 15_000
const ANSWER_WITHIN_MS = 60_000

/** Who calls whom. While a call is on, it connects both sides and passes on what they tell each other. */
export class Calls {
  /**
   * Newest first, as new calls are put in front.
   */
  readonly records: CallRecord[]
  private live: LiveCall[] = []
  /**
   * One person may have several apps open, each with a line of its own, and is online while at
   * least one is left.
   */
  private readonly present = new Map<Person, Set<ServerSocket>>()
  private readonly world: World
  private readonly pushes: Pushes

  constructor(world: World) {
    this.world = world
    this.pushes = world.get(Pushes)
    this.records = demoCalls(world)
    world.shows('calls', () => this.records.map(callJson))
  }

  isOnline = (person: Person): boolean => Boolean(this.present.get(person)?.size)

  arrive(person: Person, line: ServerSocket): void {
    const lines = this.present.get(person) ?? new Set()
    this.present.set(person, lines.add(line))
    line.onClose(() => lines.delete(line))
  }

  /** `hasLine`: the caller will open one. Only a call that a switch has made does without. */
  begin(caller: Person, callee: Person, type: string, hasLine = true): LiveCall {
    const record: CallRecord = {
      id: crypto.randomUUID(),
      caller,
      callee,
      type,
      status: 'ringing',
      startedAt: this.world.clock.now(),
    }
    // Recorded before the busy check, so that a refused attempt shows up in the history too.
    this.records.unshift(record)
    // Looked up before the new call joins the live list, or it would find itself.
    const isBusy = this.live.some(({ record }) =>
      [record.caller, record.callee].some((one) => one === caller || one === callee),
    )
    if (isBusy) {
      Object.assign(record, { status: 'busy', endedAt: record.startedAt, endReason: 'busy' })
      refuse(409, 'One of both is in a call')
    }
    const call: LiveCall = { record, roomToken: crypto.randomUUID(), lines: {} }
    this.live.push(call)
    this.tell(callee, 'incoming_call', {
      call_id: record.id,
      caller_id: caller.id,
      caller_name: fullName(caller),
      room_token: call.roomToken,
      call_type: type,
    })
    // These timers are never cancelled. One that fires after the call is over does no harm,
    // because ending a call that isn't live has no effect.
    const unless = async (ms: number, isFine: () => boolean, reason: string) => {
      await this.world.clock.wait(ms)
      if (!isFine()) this.end(call, reason)
    }
    if (hasLine) void unless(CALLER_WITHIN_MS, () => Boolean(call.lines.caller), 'cancel')
    void unless(ANSWER_WITHIN_MS, () => record.status !== 'ringing', 'no_answer')
    return call
  }

  /** Only both people of the call get in, each in his own part. */
  join(person: Person, line: ServerSocket): void {
    const asked = (key: string) => line.url.searchParams.get(key)
    const call = this.live.find(({ record }) => record.id === asked('call_id')) ?? refuse(404, 'This call is over')
    const role = asked('role') === 'caller' ? 'caller' : 'callee'
    if (call.record[role] !== person || asked('room_token') !== call.roomToken) refuse(403, 'This is not your call')
    // A callee's line isn't entered yet: several of his devices may join while it rings, and the
    // one that accepts becomes his line. Until then, closing one of them doesn't end the call.
    if (role === 'caller') call.lines.caller = line
    line.onText((text) => this.hear(call, role, line, text))
    line.onClose(() => call.lines[role] === line && this.end(call, 'connection_lost'))
  }

  /** All that a switch may end. */
  endAll(reason: string): void {
    for (const call of [...this.live]) this.end(call, reason)
  }

  private hear(call: LiveCall, role: Role, line: ServerSocket, text: string) {
    const { type } = JSON.parse(text) as { type?: string }
    const { lines, record } = call
    // Accept and decline come before the check of the line, because a callee has no entered line
    // while it rings. After that, whatever comes from a line that doesn't count is dropped.
    if (type === 'accept' && role === 'callee') this.accept(call, line)
    else if (type === 'decline' && role === 'callee' && record.status === 'ringing') this.end(call, 'declined')
    else if (lines[role] !== line) return
    else if (type === 'offer' || type === 'answer' || type === 'ice') lines[other(role)]?.send(text)
    else if (type === 'cancel' || type === 'end') this.end(call, type === 'cancel' ? 'cancel' : 'ended', role)
  }

  private accept({ lines, record }: LiveCall, line: ServerSocket) {
    // A second device that accepts too late is only closed. The call goes on, as its line was
    // never entered.
    if (record.status !== 'ringing') return line.close()
    lines.callee = line
    record.status = 'answered'
    record.answeredAt = this.world.clock.now()
    lines.caller?.send({ type: 'call_accepted' })
    this.tell(record.callee, 'answered_elsewhere', { call_id: record.id })
  }

  /** `by`: who has ended it knows that already. */
  private end(call: LiveCall, reason: string, by?: Role) {
    // Makes ending idempotent: a timer, a closed line and a hang-up may all arrive, and the first
    // one sets the reason.
    if (!this.live.includes(call)) return
    this.live = this.live.filter((one) => one !== call)
    const { record, lines } = call
    record.endedAt = this.world.clock.now()
    record.endReason = reason
    if (record.status === 'ringing') {
      // Only a call still ringing gets a new status here; one that was answered stays "answered".
      // "no_answer" becomes "missed", and any reason but that and "declined", such as "cancel" or
      // "connection_lost", becomes "canceled".
      record.status = reason === 'declined' ? 'declined' : reason === 'no_answer' ? 'missed' : 'canceled'
      const about = { call_id: record.id, caller_name: fullName(record.caller) }
      this.tell(record.callee, record.status === 'declined' ? 'call_cancelled' : 'missed_call', about)
    }
    for (const role of ['caller', 'callee'] as const) {
      if (role !== by) lines[role]?.send({ type: 'call_end', reason })
    }
  }

  /** On every open app and on every phone. */
  private tell(person: Person, kind: string, fields: Readonly<Record<string, string>>) {
    // Open apps are told to dismiss the ringing, while the push keeps "missed_call" as its kind.
    const type = kind === 'missed_call' ? 'call_dismiss' : kind
    for (const line of this.present.get(person) ?? []) line.send({ type, ...fields })
    // On a line, "type" names the event, so the type of the call travels as call_type. A push has
    // "kind" for the event and can call it "type".
    const { call_type, ...data } = fields
    this.pushes.send(person, { data: { kind, ...data, ...(call_type && { type: call_type }) } })
  }
}

const other = (role: Role): Role => (role === 'caller' ? 'callee' : 'caller')

export const callJson = (call: CallRecord) => ({
  id: call.id,
  caller_id: call.caller.id,
  caller_name: fullName(call.caller),
  callee_id: call.callee.id,
  callee_name: fullName(call.callee),
  type: call.type,
  status: call.status,
  started_at: call.startedAt.toISOString(),
  answered_at: call.answeredAt?.toISOString() ?? null,
  ended_at: call.endedAt?.toISOString() ?? null,
  end_reason: call.endReason ?? null,
})
