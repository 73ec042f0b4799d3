import type { App } from '../App.ts'
import { DraftBox } from '../drafts/DraftBox.ts'
import { InApp } from '../InApp.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { toPaise } from '../money/rupees.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { DAY_MS, type IsoDay } from '../time/businessDay.ts'
import { NOT_SAID, SAME_ENTRY } from './SureSave.ts'
import { WrittenQuestion } from './WrittenQuestion.ts'

/** What tells one entry from others, on paper as in the books. */
export interface EntryMarks {
  /** In rupees. */
  readonly amount?: number | undefined
  /** How many bottles, by product id. */
  readonly goods?: ReadonlyMap<string, number> | undefined
  /** Printed on its paper. */
  readonly number?: string | undefined
}

/** An entry that the books have, as its user reads it. */
export interface WrittenEntry extends EntryMarks {
  readonly id: string
  readonly details: readonly (string | undefined)[]
  /** When it was entered; where its day tells more, such as that of a sale, only that. */
  readonly at?: Date | undefined
  readonly day?: IsoDay | undefined
  /** He has written it himself, and knows of it: its sum alone is no reason to ask. */
  readonly isOwn?: boolean | undefined
  /** Two people may write the same on many days, such as tea: in small sums its words are asked about once. */
  readonly isDaily?: boolean | undefined
  /** To be asked about whatever its marks say. */
  readonly isLikely?: boolean | undefined
}

/** An entry that is about to be sent, and what the books have around its day. */
export interface Around {
  readonly mine: EntryMarks
  readonly there: readonly WrittenEntry[]
  /** For an entry that may be there in part: what would be left to write, in rupees. */
  readonly rest?: ((same: readonly WrittenEntry[]) => number) | undefined
}

export interface SameEntry {
  readonly same: readonly WrittenEntry[]
  /** What he goes on with, in rupees; 0: all of it is there. */
  readonly rest: number
}

const DAYS_KEPT = 90
/** In rupees. */
export const SMALL_SUM = 1000

/**
 * Keeps one thing from being booked twice by two doors: whoever enters what the books may have is shown it, and says
 * whether it is the same. Nobody is asked about the same two again.
 */
export class AlreadyWritten extends InApp {
  readonly #question = this.app.get(WrittenQuestion)
  readonly #apart = toldApart(this.app)

  /**
   * Before each try of an entry: why it isn't sent. undefined: it may be. `entry` names it from its first try to its last.
   * `find` lists, and judges nothing; undefined: nobody can say what is there.
   */
  async whyNot(
    entry: string,
    find: () => Promise<Around | ApiResponse | undefined>,
  ): Promise<ApiResponse<SameEntry> | undefined> {
    const isCurrent = this.app.session.sameAsNow()
    const around = await find()
    if (!around) return ApiResponse.notSent()
    if (around instanceof ApiResponse) return around as ApiResponse<never>
    const same = await this.sameIn(entry, around)
    // Somebody else may have signed in meanwhile, and it would be sent in his name.
    if (!same || !isCurrent()) return ApiResponse.notSent(NOT_SAID)
    if (same.length === 0) return undefined
    const data = { same, rest: around.rest?.(same) ?? 0 }
    return new ApiResponse({ success: false, code: SAME_ENTRY, mayHaveArrived: false, data })
  }

  /** Which of them he calls the same; asks only where it may be so. undefined: he hasn't said. */
  async sameIn(entry: string, { mine, there, rest }: Around): Promise<readonly WrittenEntry[] | undefined> {
    const isCurrent = this.app.session.sameAsNow()
    const open: { one: WrittenEntry; keys: readonly string[] }[] = []
    for (const one of there) {
      const why = one.isLikely ? 'likely' : whySame(mine, one)
      if (!why) continue
      const keys = [this.#keyOf(entry, one.id)]
      if (why === 'sum' && one.isDaily && one.amount! <= SMALL_SUM) keys.push(this.#keyOf(one.amount, ...one.details))
      if (!(await this.#isToldApart(keys))) open.push({ one, keys })
    }
    if (open.length === 0) return []
    const same = await this.#question.ask({ mine, there: open.map(({ one }) => one), rest })
    if (!same || !isCurrent()) return undefined
    const others = open.filter(({ one }) => !same.includes(one))
    await this.#tellApart(others.flatMap(({ keys }) => keys))
    return same
  }

  /** He has called them the same, and wants his written after all. */
  tellApart(entry: string, there: readonly string[]): Promise<void> {
    return this.#tellApart(there.map((id) => this.#keyOf(entry, id)))
  }

  /** A refused entry goes out under another id, and its user has answered all the same. */
  async rename(entry: string, to: string): Promise<void> {
    const prefix = this.#keyOf(entry, '')
    const told = await this.#apart.entries(prefix).catch(() => [])
    await this.#tellApart(told.map(([key]) => this.#keyOf(to, key.slice(prefix.length))))
  }

  #keyOf = (...parts: readonly unknown[]) => [this.app.session.getUserId(), ...parts].join(':')

  async #isToldApart(keys: readonly string[]): Promise<boolean> {
    // Who can't read what he has said is asked once more.
    const found = await Promise.all(keys.map((key) => this.#apart.get(key).catch(() => undefined)))
    return found.some(Boolean)
  }

  /** On the disk before the entry leaves: a browser that is killed right after it must not ask again. */
  async #tellApart(keys: readonly string[]): Promise<void> {
    const savedAt = this.app.platform.clock.now()
    try {
      await Promise.all(keys.map((key) => this.#apart.save(key, { savedAt })))
    } catch (error) {
      AppLogger.error('The phone can’t keep which entries were told apart', error)
    }
    if (keys.length > 0) void this.#apart.dropExpired().catch(() => {})
  }
}

const toldApart = (app: App) =>
  new DraftBox<{ readonly savedAt: Date }>(app, 'told_apart', {
    read: (json) => ({ savedAt: json.required('dateTime', 'savedAt') }),
    expired: ({ savedAt }, now) => now.getTime() - savedAt.getTime() > DAYS_KEPT * DAY_MS,
  })

/** paper: both may stand on one paper, or be one sale. sum: nothing more than the amount says so. */
function whySame(mine: EntryMarks, there: WrittenEntry): 'paper' | 'sum' | undefined {
  const [number, other] = [paperNumber(mine.number), paperNumber(there.number)]
  if (number && number === other) return 'paper'
  // A digit may have been misread, so two numbers alone don't make two papers; but more has to agree.
  const areTwo = number !== '' && other !== ''
  if (mine.goods?.size && there.goods?.size) {
    const least = (areTwo ? Math.max : Math.min)(mine.goods.size, there.goods.size)
    // Neighbouring days sell the same products, but seldom as many of each.
    const shared = [...mine.goods].filter(([id, bottles]) => there.goods!.get(id) === bottles)
    if (shared.length * 2 >= least) return 'paper'
  }
  if (areTwo || there.isOwn || mine.amount === undefined || there.amount === undefined) return undefined
  return toPaise(mine.amount) === toPaise(there.amount) ? 'sum' : undefined
}

export const isOneNumber = (one: string | undefined, other: string | undefined): boolean => plain(one) === plain(other)

/** People also write "UPI" or "ATM" there, which names no paper. */
const paperNumber = (text = ''): string => (/\p{N}/u.test(text) ? plain(text) : '')

/** "tp/007" and "TP 7" are one. */
const plain = (number = ''): string =>
  number
    .toUpperCase()
    .replace(/(?<!\d)0+(?=\d)/g, '')
    .replace(/[^\p{L}\p{N}]/gu, '')
