import fc, { type Arbitrary } from 'fast-check'
import { test } from 'vitest'

// biome-ignore lint/suspicious/noExplicitAny: a method of any kind
type Method = (...args: any[]) => unknown

type Steps<Keeper> = {
  readonly [Name in keyof Keeper]?: Keeper[Name] extends (...args: infer Args) => unknown
    ? { readonly [At in keyof Args]: Arbitrary<Args[At]> }
    : never
}

interface Walk<Shop, Keeper> {
  /** In which he begins: what stands there, what lies on his table. */
  readonly shop: Arbitrary<Shop>
  readonly begin: (shop: Shop) => Promise<Keeper>
  /** What he may do next, by the names of his methods, with what each is given. What can't be done now does nothing. */
  readonly steps: Steps<NoInfer<Keeper>>
  /** Of steps that he takes more often than others: how much more. */
  readonly often?: { readonly [Name in keyof NoInfer<Keeper>]?: number }
  readonly mostSteps?: number
  /** false while its faults are known and not mended yet: then only `npm run days` walks it. */
  readonly isSound?: boolean
}

interface Step {
  readonly name: string
  readonly args: readonly unknown[]
}

/** From `npm run days`. `npm test` walks the same days each time: no change elsewhere turns it red by chance. */
const { DAYS_SEED, DAYS_SECONDS } = process.env
const SECONDS = Number(DAYS_SECONDS ?? 5)
/** A faster machine would else go on to days that nobody has seen green. */
const MOST_DAYS = 300
const SHORTEN_MS = 60_000
/** A day that takes so long waits for something that never comes. */
const DAY_MS = 60_000

/**
 * Random days of a keeper who has his own idea of what the books must say. His class has a method for each thing that he
 * does; `look` (after each step) and `close` (at the day's end) throw when the books say something else. What fails is
 * shortened to the fewest steps that show it.
 *
 * ```ts
 * // src/features/money/tips/tips.walk.test.ts
 * class Keeper {
 *   readonly phone: Handset
 *   expected = 0
 *   constructor(phone: Handset) { this.phone = phone }
 *   async write(rupees: number, trouble: Trouble) {
 *     const state = new TipState(this.phone.app)
 *     const end = await this.phone.during(trouble, 'POST /api/tips', () => state.save(rupees))
 *     if (end === 'saved') this.expected += rupees
 *   }
 *   async close() {
 *     await this.phone.pass() // what was late has come by now
 *     expect(this.phone.world.get(Tips).sum).toBe(this.expected)
 *   }
 * }
 * walk('tips', { shop: fc.constant({}), begin: async () => new Keeper(await Handset.of('9000000006')),
 *   steps: { write: [fc.nat(500), troubles] } })
 * ```
 */
export function walk<Shop, Keeper extends object>(
  name: string,
  { shop, begin, steps, often = {}, mostSteps = 40, isSound = true }: Walk<Shop, Keeper>,
): void {
  const choices = Object.entries<readonly Arbitrary<unknown>[] | undefined>(steps).map(([step, args = []]) => ({
    weight: (often as Record<string, number>)[step] ?? 1,
    arbitrary: fc.tuple(...args).map((given): Step => ({ name: step, args: given })),
  }))
  /** Of the last day that has failed: what came after it was never done. */
  let stepsTaken = 0
  const day = fc.asyncProperty(
    shop,
    fc.array(fc.oneof(...choices), { minLength: 1, maxLength: mostSteps, size: 'max' }),
    async (found, planned) => {
      let taken = 0
      try {
        const keeper = (await begin(found)) as Readonly<Record<string, Method | undefined>>
        for (const step of planned) {
          taken++
          await keeper[step.name]!(...step.args)
          await keeper.look?.()
        }
        await keeper.close?.()
      } catch (error) {
        stepsTaken = taken
        throw error
      }
    },
  )
  const isAsked = DAYS_SEED !== undefined
  const first = Number(DAYS_SEED ?? 1)
  test.skipIf(!isSound && !isAsked)(`random days: ${name}`, { timeout: 0 }, async ({ task }) => {
    const end = Date.now() + SECONDS * 1000
    for (let seed = first; Date.now() < end && (isAsked || seed < first + MOST_DAYS); seed++) {
      const { failed, counterexample, errorInstance } = await fc.check(day, {
        seed,
        numRuns: 1,
        timeout: DAY_MS,
        plugins: [fc.interruptAfterTimeLimit(SHORTEN_MS)],
      })
      Object.assign(task.meta, { days: seed - first + 1 })
      if (!failed) continue
      const [found, planned] = (counterexample ?? ['that took too long', []]) as [unknown, Step[]]
      const story = [`Seed ${seed}, in a shop ${JSON.stringify(found)}`, ...planned.slice(0, stepsTaken).map(told)]
      const text = story.join('\n  ')
      Object.assign(task.meta, { found: text, why: String((errorInstance as Error | null)?.message) })
      throw new Error(text, { cause: errorInstance })
    }
  })
}

const told = ({ name, args }: Step): string => `${name}(${args.map((arg) => JSON.stringify(arg)).join(', ')})`
