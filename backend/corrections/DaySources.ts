import type { Context } from 'hono'
import { refuse } from '../answers.ts'
import { Chats } from '../chat/Chats.ts'
import { Expenses } from '../expenses/Expenses.ts'
import type { World } from '../World.ts'
import { amountIn } from './amountIn.ts'
import { type NightForm, NightForms } from './NightForms.ts'
import { Revisions } from './Revisions.ts'

/** The figure of a day that the desk doubts, as it goes over the line. */
export type DayTarget = Readonly<Record<string, string>>

const TARGET = ['business_day', 'source_message_id', 'record_kind', 'record_id', 'field']
const ENTRY = ['night_item_id', 'night_entry_id']

/** Who has proven which figure of a day, and by which photo. */
export class DaySources {
  /** By the answer in the chat that was confirmed: the id of the receipt. */
  readonly confirmed = new Map<string, string>()
  /** The figures that have a source by now, or lie with the desk. */
  private readonly proven = new Set<string>()
  /** Some servers want a photo of ₹0, too. */
  asksAboutZero = false
  private readonly world: World

  constructor(world: World) {
    this.world = world
  }

  /** In rupees. */
  amountOf({ record_kind, record_id, field = '', night_entry_id }: DayTarget, shopId: string | undefined): number {
    const night = this.world.get(NightForms).known(record_id)
    const expense = this.world.get(Expenses).all.find(({ id }) => id === record_id)
    const entry = night?.expenses.find(({ entryId }) => entryId === night_entry_id)
    const ofNight = night?.shopId === shopId ? (night_entry_id ? entry?.amount : night?.figures[field]) : undefined
    const amount = record_kind === 'night' ? ofNight : expense?.shop_id === shopId ? expense?.amount : undefined
    return amount ?? refuse(404, 'No such figure')
  }

  /** Whoever writes down another amount needs another source. */
  prove({ record_id, field, night_entry_id }: DayTarget, amount: number): void {
    this.proven.add([record_id, field, night_entry_id, amount].join(' '))
  }

  /** Expenses may also have a source one by one. */
  hasProof({ id, figures, expenses }: NightForm): boolean {
    const has = (field: string, amount?: number, entryId?: string) =>
      this.proven.has([id, field, entryId, amount].join(' '))
    const hasEach =
      expenses.length > 0 && expenses.every(({ entryId, amount }) => has('expense_total', amount, entryId))
    const isFree = (amount: number) => amount === 0 && !this.asksAboutZero
    return Object.entries(figures).every(
      ([field, amount]) => isFree(amount) || has(field, amount) || (field === 'expense_total' && hasEach),
    )
  }

  /** Only who wrote the answer may confirm it. */
  reply(c: Context) {
    const me = this.world.who(c)
    const { group, message: reply } = this.world.get(Chats).message(c.req.param('reply') ?? '', me)
    if (reply.sender_id !== me.id) refuse(403, 'Somebody else has written this answer')
    const question = group.messages.find(({ id }) => id === reply.reply_to_id)
    if (question?.message_key !== 'correction.day_source_reply_requested') refuse(404, 'Nobody has asked for it')
    const { metadata } = question
    const names = [...TARGET, ...ENTRY].filter((name) => name in metadata)
    const target: DayTarget = {
      group_id: group.id,
      ...Object.fromEntries(names.map((name) => [name, String(metadata[name])])),
    }
    const amount = this.amountOf(target, group.form.shopId)
    const revisions = this.world.get(Revisions)
    // Whoever writes down another amount makes another source of it.
    const revision = revisions.of(reply.id, ` of ${amount}`)
    const headers = revisions.mustHold(c, revision)
    const data = {
      target,
      revision,
      media_id: metadata.media_id,
      financial_status: 'not_changed',
      amount,
      notice_id: metadata.notice_id,
      question_message_id: question.id,
    }
    const isRight = amountIn(reply) === amount
    const receiptId = isRight ? this.confirmed.get(reply.id) : undefined
    return { me, group, reply, headers, data, isRight, receiptId }
  }
}
