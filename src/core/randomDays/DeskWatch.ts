import { Jobs } from '#backend/jobs/Jobs.ts'
import { DeskRecords } from '#backend/stock/DeskRecords.ts'
import { readingOf, ScannedRows } from '#backend/stock/ScannedRows.ts'
import type { World } from '#backend/World.ts'
import { sha256 } from '#core/ids/sha256.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'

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

  /** As often as it has each. Throws when bottles of them are missing, or too many, and when pages were read twice. */
  get pages(): readonly string[] {
    this.#areReadOnce()
    const records = this.#world.get(DeskRecords).all.filter(({ shopId }) => shopId === this.#shopId)
    return records.flatMap(({ sessionId, rows }) => {
      const names = this.#pagesOf(sessionId)
      const written = this.#bottlesOn(sessionId)
      // Each row says it twice: in its column, and as what shall stand on the shelf.
      for (const figure of ['opening_stock', 'quantity']) {
        const sent = sum(rows.map((row) => Number((row as JsonObject)[figure] ?? 0)))
        if (sent !== written) throw new Error(`The desk has ${sent} bottles of ${names}, on which stand ${written}`)
      }
      return names
    })
  }

  /** What the server has, whether or not its rows are with the desk by now. */
  get uploaded(): readonly string[] {
    const readings = this.#world.get(Jobs).all.map(({ result }) => readingOf(result))
    return readings.flatMap((reading) => this.#pagesOf(reading?.session_id ?? ''))
  }

  /** Each reading is billed. Only what couldn't be read comes again. */
  #areReadOnce() {
    const jobs = this.#world.get(Jobs).all.filter(({ shopId, end }) => shopId === this.#shopId && end === 'done')
    const readings = jobs.map(({ result }) => this.#pagesOf(readingOf(result)?.session_id ?? '').join(', '))
    const twice = readings.find((pages, at) => readings.indexOf(pages) !== at)
    if (twice !== undefined) throw new Error(`The server has read ${twice} twice`)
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
