import { setTimeout as wait } from 'node:timers/promises'
import { Phone } from '../e2e/Phone.ts'
import type { StandIn } from '../e2e/StandIn.ts'

export interface Figure {
  readonly what: string
  readonly value: number
  readonly unit: string
  /** The bound that must hold. */
  readonly atMost?: number
  /** How many times slower than it is the processor was made. */
  readonly slowed?: number
  /** What the same measurement finds on a page that does nothing (`barePage.ts`). */
  readonly bare?: number
}

const LONGEST_PIECE_MS = 120_000

/**
 * What a measurement works with. Every `bench/*.bench.ts` is run by itself, one after the other:
 *
 * ```ts
 * // bench/photos.bench.ts
 * export default async (bench: Bench) => {
 *   const phone = await bench.newPhone({ slowed: 6 })           // the built app with its own server
 *   bench.figure({ what: '…', value: 412, unit: 'ms', atMost: 500, slowed: 6 })
 * }
 * ```
 *
 * What can't be reached through a screen gets a file `bench/pieces/NAME.ts`. Its default function runs in the page,
 * in a release build, by `bench.piece(phone, 'NAME')`.
 */
export class Bench {
  readonly figures: Figure[] = []
  readonly standIn: StandIn
  private readonly phones: Phone[] = []

  constructor(standIn: StandIn) {
    this.standIn = standIn
  }

  async newPhone({ slowed = 1 } = {}): Promise<Phone> {
    const phone = await Phone.switchOn(this.standIn)
    this.phones.push(phone)
    if (slowed > 1) await phone.slowDown(slowed)
    return phone
  }

  figure(figure: Figure): void {
    this.figures.push(figure)
    const { what, value, unit, bare } = figure
    console.log(`  ${what}: ${value} ${unit}${bare === undefined ? '' : ` (a bare page: ${bare})`}`)
  }

  /** What these files weigh on their way to a phone, in kB. */
  async weigh(urls: readonly string[]): Promise<number> {
    const sizes = urls.map(async (url) => {
      const { pathname } = new URL(url)
      const answer = await fetch(`${this.standIn.url}${pathname}`, { headers: { 'accept-encoding': 'br' } })
      await answer.body?.cancel()
      return Number(answer.headers.get('content-length'))
    })
    return Math.round((await Promise.all(sizes)).reduce((sum, size) => sum + size, 0) / 100) / 10
  }

  /** Opens the page of the pieces anew, and answers what this one gives. */
  async piece<Answer>(phone: Phone, name: string): Promise<Answer> {
    await phone.open('/bench/index.html')
    // One that never ends would keep all others from being measured.
    const tooLong = wait(LONGEST_PIECE_MS, undefined, { ref: false }).then(() => {
      throw new Error(`bench/pieces/${name} took more than ${LONGEST_PIECE_MS / 1000} s`)
    })
    return Promise.race([phone.page.evaluate((piece) => window.benchPiece(piece) as Promise<Answer>, name), tooLong])
  }

  end = (): Promise<unknown> => Promise.all([...this.phones.map((phone) => phone.switchOff()), this.standIn.end()])
}

/** In milliseconds. */
export async function timed(run: () => Promise<unknown>): Promise<number> {
  const from = performance.now()
  await run()
  return performance.now() - from
}

export const median = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN
