import { Jobs } from '../jobs/Jobs.ts'
import type { World } from '../World.ts'

/** What a page holds that isn't one of the usual. */
export type OddPage = 'empty' | 'other_size'

interface ReadRow {
  readonly row_number: number
  readonly page_number: number
  readonly product_id?: string
  readonly brand_name: string
  readonly size: string
  readonly opening: number
  readonly receipt: number
  readonly sale: number
  readonly closing_stock: number
  readonly review_reason?: string
}

/** Why a row isn't taken as it was read. */
export const UNSURE = 'The name on the register is unclear'

/** What the server remembers of the rows and pages of photographed registers. */
export class ScannedRows {
  private readonly world: World
  private readonly checked = new Set<string>()
  private readonly odd = new Map<string, readonly (OddPage | '')[]>()
  private readonly pages = new Map<string, readonly string[]>()

  constructor(world: World) {
    this.world = world
  }

  order(size: string, pages: readonly (OddPage | '')[]): void {
    this.odd.set(size, pages)
  }

  /** Page by page. */
  oddOf = (size: string): readonly (OddPage | '')[] => this.odd.get(size) ?? []

  read(sessionId: string, pages: readonly string[]): void {
    this.pages.set(sessionId, pages)
  }

  /** The SHA-256 of each photo from which these rows were read. */
  pagesOf = (sessionId: string): readonly string[] => this.pages.get(sessionId) ?? []

  /** Somebody has taken a photo of the bottle, or had the row read again. */
  check(id: string): void {
    this.checked.add(id)
  }

  idOf = (sessionId: string, { page_number, row_number }: Pick<ReadRow, 'page_number' | 'row_number'>): string =>
    `${sessionId}-p${page_number}-r${row_number}`

  /** Those that the desk wants to be sure of. */
  unsure(sessionId: string): { readonly id: string; readonly row: ReadRow }[] {
    const job = this.world.get(Jobs).all.find(({ result }) => readingOf(result)?.session_id === sessionId)
    return (readingOf(job?.result)?.items ?? [])
      .filter(({ review_reason }) => review_reason === UNSURE)
      .map((row) => ({ id: this.idOf(sessionId, row), row }))
      .filter(({ id }) => !this.checked.has(id))
  }
}

export const readingOf = (result: unknown) =>
  result as { readonly session_id?: string; readonly items?: readonly ReadRow[] } | undefined
