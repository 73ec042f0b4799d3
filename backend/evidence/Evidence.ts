import { addDays, businessToday } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { fullName, People, type Person } from '../people/People.ts'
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
  readonly pages: readonly Page[]
  readonly submittedBy: Person
  committedAt?: Date
  readonly messageId: string
}

export interface Card {
  readonly record_id: string
  readonly shopId: string
  readonly submittedBy: Person
  readonly trading_date: string
  readonly lane: 'green' | 'yellow'
  approvedAt?: Date
  approvedBy?: Person
}

/** Papers that are sealed once their pages have come, and the days that wait for approval. */
export class Evidence {
  readonly papers: Paper[] = []
  readonly cards: Card[]
  readonly exports = new Map<string, { readonly shopId: string; readonly begunAt: number }>()
  /** What has been answered under each key: a repeat gets the same, and does nothing. */
  readonly answers = new Map<string, Promise<Response>>()

  constructor(world: World) {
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
    world.shows('evidence', () =>
      this.papers.map(({ id, committedAt }) => ({ id, recorded: committedAt !== undefined })),
    )
  }

  page = (evidenceId: string, pageNo: number): Page | undefined =>
    this.papers.find(({ id }) => id === evidenceId)?.pages.find(({ page_no }) => page_no === pageNo)
}

export const userOf = (person: Person) => ({ id: person.id, name: fullName(person), role: person.role })
