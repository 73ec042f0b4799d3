import { Jobs } from '#backend/jobs/Jobs.ts'
import { DeskRecords } from '#backend/stock/DeskRecords.ts'
import { readingOf, ScannedRows } from '#backend/stock/ScannedRows.ts'
import type { World } from '#backend/World.ts'
import { sha256 } from '#core/ids/sha256.ts'

/** What the desk has of a shop's photographed stock register. */
export class DeskWatch {
  readonly #world: World
  readonly #shopId: string
  readonly #names = new Map<string, string>()

  constructor(world: World, shopId: string) {
    this.#world = world
    this.#shopId = shopId
  }

  /** Under this name `pages` tells of the photo. */
  async name(photo: Blob, name: string): Promise<void> {
    this.#names.set(await sha256(photo), name)
  }

  /** As often as it has each. Throws when bottles of them are missing, or too many. */
  get pages(): readonly string[] {
    const records = this.#world.get(DeskRecords).all.filter(({ shopId }) => shopId === this.#shopId)
    return records.flatMap(({ sessionId, rows }) => {
      const names = this.#pagesOf(sessionId)
      const sent = sum(rows.map(({ opening_stock = 0 }) => opening_stock))
      const written = this.#bottlesOn(sessionId)
      if (sent !== written) throw new Error(`The desk has ${sent} bottles of ${names}, on which stand ${written}`)
      return names
    })
  }

  /** What the server has, whether or not its rows are with the desk by now. */
  get uploaded(): readonly string[] {
    const readings = this.#world.get(Jobs).all.map(({ result }) => readingOf(result))
    return readings.flatMap((reading) => this.#pagesOf(reading?.session_id ?? ''))
  }

  #pagesOf = (sessionId: string): readonly string[] =>
    this.#world
      .get(ScannedRows)
      .pagesOf(sessionId)
      .map((hash) => this.#names.get(hash) ?? 'unknown')

  /** In rows whose name can be read. */
  #bottlesOn(sessionId: string): number {
    const readings = this.#world.get(Jobs).all.map(({ result }) => readingOf(result))
    const { items = [] } = readings.find((reading) => reading?.session_id === sessionId) ?? {}
    return sum(items.filter(({ brand_name }) => brand_name).map(({ opening }) => opening))
  }
}

const sum = (figures: readonly number[]) => figures.reduce((total, figure) => total + figure, 0)
