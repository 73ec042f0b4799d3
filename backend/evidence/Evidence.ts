import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { DailySales } from '../sales/DailySales.ts'
import { DayClosings } from '../sales/DayClosings.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

export interface Page {
  readonly page_no: number
  readonly sha256: string
  received?: string
}

export interface Paper {
  readonly id: string
  readonly shopId: string
  readonly day: IsoDay
  readonly pages: readonly Page[]
  readonly submittedBy: Person
  committedAt?: Date
  readonly messageId: string
}

export interface Export {
  readonly shopId: string
  readonly days: readonly IsoDay[]
  /** Whoever knows it may fetch the pack. */
  readonly secret: string
  readonly expiresAt: Date
}

export interface Card {
  readonly record_id: string
  readonly shopId: string
  readonly submittedBy: Person
  readonly trading_date: string
  readonly lane: 'green' | 'yellow' | 'red'
  /** What its lines come to, and what is printed below them. */
  readonly totals?: readonly [lines: number, printed: number]
  approvedAt?: Date
  approvedBy?: Person
}

/** Papers that are sealed once their pages have come, and the days that wait for approval. */
export class Evidence {
  readonly papers: Paper[]
  private readonly cards: Card[]
  /** By the job that makes it. */
  readonly exports = new Map<string, Export>()
  /** What has been answered under each key: a repeat gets the same, and does nothing. */
  readonly answers = new Map<string, Promise<Response>>()

  private readonly world: World

  constructor(world: World) {
    this.world = world
    const [manager, salesman] = ['9000000003', '9000000006'].map((phone) => world.get(People).known(phone))
    const today = businessToday(world.clock.now())
    this.cards = world.get(Shops).all.flatMap(({ id }, place) =>
      [salesman!, manager!].map((submittedBy, index) => ({
        record_id: demoId(`card ${index} of ${id}`),
        shopId: id,
        submittedBy,
        trading_date: addDays(today, -1 - index),
        lane: (place + index) % 2 ? 'yellow' : 'green',
      })),
    )
    const yesterday = addDays(today, -1)
    const id = demoId('sealed paper')
    this.papers = [
      {
        id,
        shopId: world.get(Shops).all[0]!.id,
        day: yesterday,
        pages: [1, 2].map((page_no) => ({ page_no, sha256: demoHash(`page ${page_no} of ${id}`) })),
        submittedBy: salesman!,
        committedAt: new Date(`${yesterday}T16:12:00.000Z`),
        messageId: demoId('message of the sealed paper'),
      },
    ]
    world.shows('evidence', () =>
      this.papers.map(({ id, committedAt }) => ({ id, recorded: committedAt !== undefined })),
    )
    world.shows('exports', () => [...this.exports].map(([id, { days }]) => ({ id, days: days.length })))
  }

  /** The days that wait. The newest sheet that does has no total that fits its slip. */
  cardsOf(shopId: string): readonly Card[] {
    const sheets = this.world.get(DailySales).all.filter((sale) => sale.shopId === shopId && sale.status === 'pending')
    const sheet = sheets.toSorted((a, b) => b.day.localeCompare(a.day))[0]
    const red = sheet && {
      record_id: sheet.id,
      shopId,
      submittedBy: this.world.get(People).withId(sheet.createdById)!,
      trading_date: sheet.day,
      lane: 'red' as const,
      totals: [sheet.amount, sheet.amount + 150] as const,
    }
    return [...this.cards.filter((card) => card.shopId === shopId), ...(red ? [red] : [])]
  }

  /** A day is sealed with its closing, and the papers of that day with it. */
  bundleOf(shopId: string, day: string) {
    const closing = this.world.get(DayClosings).find(shopId, day)
    const papers = this.papers.filter((paper) => paper.shopId === shopId && paper.day === day && paper.committedAt)
    return closing && { sealedAt: String(closing.created_at), pages: papers.flatMap(({ pages }) => pages) }
  }

  page = (evidenceId: string, pageNo: number): Page | undefined =>
    this.papers.find(({ id }) => id === evidenceId)?.pages.find(({ page_no }) => page_no === pageNo)
}

const demoHash = (name: string) => [0, 1].map((half) => demoId(`${name} ${half}`).replaceAll('-', '')).join('')

export const userOf = (person: Person) => ({ id: person.id, name: fullName(person), role: person.role })
