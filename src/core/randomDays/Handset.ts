import fc, { type Arbitrary } from 'fast-check'
import { testPhone } from '#backend/testPhone.ts'
import { World } from '#backend/World.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import type { Platform } from '#platform/Platform.ts'
import { App } from '../App.ts'
import { signIn, testApp } from '../testApp.ts'
import { fullFiles } from './fullFiles.ts'
import { mortal } from './mortal.ts'
import './promptMachine.ts'

const LATE_MS = 400_000
/** What may become of a request, and of the phone that waits for its answer. */
const TROUBLES = {
  none: undefined,
  'answer lost': { cut: true },
  'never arrives': { status: 504, times: 9 },
  'arrives late': { before: true, ms: LATE_MS },
  refused: { status: 422 },
  'phone dies': { ms: LATE_MS },
  'phone dies, arrives late': { before: true, ms: LATE_MS },
}
export type Trouble = keyof typeof TROUBLES

/** Half of the requests have none. */
export const troubles: Arbitrary<Trouble> = fc.oneof(
  fc.constant<Trouble>('none'),
  fc.constantFrom(...(Object.keys(TROUBLES) as Trouble[])),
)

/** He taps until it is clear, or goes away. What comes late when another try is through is booked twice most easily. */
export const tries: Arbitrary<readonly Trouble[]> = fc.oneof(
  { weight: 3, arbitrary: fc.array(troubles, { minLength: 1, maxLength: 3 }) },
  { weight: 1, arbitrary: fc.constant<Trouble[]>(['arrives late', 'none']) },
)

const HOUR_MS = 3_600_000
/** Of India. */
const ZONE_MS = 5.5 * HOUR_MS
/** Nothing that a user waits for takes longer. */
const LONGEST_MS = HOUR_MS
/** Seconds are short here: without these more would pass than the work needs. */
const TURNS = 20
/** What isn't there by then waits for a time-out. */
const SOON_MS = 10_000

const turns = async (most: number, isOver = () => false) => {
  for (let turn = 0; turn < most && !isOver(); turn++) await new Promise((done) => setImmediate(done))
}

const phoneWith = <Given extends Partial<Platform>>(given: Given, beside: Parameters<typeof testApp>[1]) =>
  testApp({ ...given, lifecycle: testLifecycle() }, beside)

function newShops() {
  const clock = testClock(undefined, () => turns(5))
  return { clock, world: new World({ clock }) }
}

/**
 * The phone in a shopkeeper's hand, with the stand-in behind it. Its app may die at any moment, and starts again with what
 * lies on the disk.
 */
export class Handset {
  app!: App
  /** Called when the app has died: what was open on the screen is gone. */
  onRestart = () => {}
  readonly #files = fullFiles(() => this.clock.now().getTime())
  readonly #network = testConnectivity()
  readonly #phone: ReturnType<typeof phoneWith>
  readonly world: World
  readonly clock: ReturnType<typeof phoneWith>['clock']
  readonly sent: readonly string[]
  #kills: (() => void)[] = []
  #lives = 0
  /** Calls that have arrived, or will, without their sender's knowing it. */
  readonly #arrived = new Set<string>()

  private constructor(beside?: Handset) {
    this.#phone = phoneWith({ files: this.#files, connectivity: this.#network }, beside ?? newShops())
    const { world, clock, sent, platform } = this.#phone
    this.world = world
    this.clock = clock
    this.sent = sent
    const deviceId = `dev_${crypto.randomUUID()}`
    if (beside) platform.device.deviceId = async () => deviceId
  }

  /** In the hand of a manager unless said. `beside`: another one in the same shops, for two people or one with two phones. */
  static async of(person = '9000000003', beside?: Handset): Promise<Handset> {
    const handset = new Handset(beside)
    await signIn(handset.#phone, person)
    handset.#start()
    return handset
  }

  /** Somebody else's phone, without an app: `(await phone.colleague()).call('POST /api/…', {})`. */
  async colleague(person = '9000000001') {
    const phone = testPhone(this.world, 'dev_2_2')
    await phone.signIn(person)
    return phone
  }

  /** `isWarned`: the app hears that its page is hidden, and may write what it still holds. */
  async restart(isWarned = false): Promise<void> {
    if (isWarned) {
      this.#phone.platform.lifecycle.leave()
      await this.clock.move(1000)
    }
    for (const kill of this.#kills.splice(0)) kill()
    this.#start()
  }

  /** One more window of the app. It dies with the others. */
  openWindow(): App {
    const { platform, kill } = mortal(this.#phone.open().platform)
    this.#kills.push(kill)
    return new App(platform)
  }

  /** Without room for anything, until something is deleted; then for texts, and for no photo. */
  fill(isFull: boolean): void {
    this.#files.fill(isFull)
  }

  connect(isOnline: boolean): void {
    this.#network.become(isOnline ? 'wifi' : 'none')
  }

  /** Lets pass the time that the work needs; `meanwhile` may tap something each second. undefined: the app has died. */
  async until<T>(work: Promise<T>, meanwhile: () => void = () => {}): Promise<T | undefined> {
    const life = this.#lives
    let isOver = false
    const over = () => {
      isOver = true
    }
    work.then(over, over)
    for (let waited = 0, step = 1000; ; waited += step) {
      await turns(TURNS, () => isOver)
      if (isOver) return work
      if (this.#lives !== life) return undefined
      if (waited > LONGEST_MS) throw new Error('The app waits for something that never comes')
      meanwhile()
      if (waited > SOON_MS) step = SOON_MS
      await this.clock.move(step)
    }
  }

  /** The same, with trouble for the next call that begins so: `during(trouble, 'POST /api/shops', () => state.save())`. */
  async during<T>(trouble: Trouble, call: string, work: () => Promise<T>, meanwhile = () => {}) {
    const [method, path] = call.split(' ')
    // No server takes an entry at first, and refuses the same when it comes again.
    const order = trouble === 'refused' && this.#arrived.has(call) ? undefined : TROUBLES[trouble]
    const { switches } = this.world
    if (order && 'ms' in order) switches.delay({ method, path, ...order })
    else if (order) switches.fail({ method, path, ...order })
    if (order && !('status' in order)) this.#arrived.add(call)
    const before = this.sent.length
    const hasLeft = () => this.sent.slice(before).some((one) => one.startsWith(call))
    const isDying = () => trouble.startsWith('phone dies') && hasLeft()
    try {
      return await this.until(work(), () => (isDying() ? void this.restart() : meanwhile()))
    } finally {
      switches.clear()
    }
  }

  /** Long enough for whatever was late to arrive. */
  pass = (ms = LATE_MS): Promise<void> => this.clock.move(ms)

  /** The phone lies there until the clock in the shop says "00:10". */
  async sleepUntil(time: string): Promise<void> {
    const now = this.clock.now().getTime() + ZONE_MS
    const [hours = 0, minutes = 0] = time.split(':').map(Number)
    const then = now - (now % DAY_MS) + hours * HOUR_MS + minutes * 60_000
    this.clock.set(new Date((then > now ? then : then + DAY_MS) - ZONE_MS))
    await this.clock.move(0)
  }

  #start() {
    this.#lives += 1
    this.app = this.openWindow()
    this.onRestart()
  }
}
