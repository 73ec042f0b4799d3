import { setTimeout as wait } from 'node:timers/promises'
import { Phone } from '../e2e/Phone.ts'
import { type Bench, median, timed } from './Bench.ts'
import { SlowLine } from './SlowLine.ts'

const OWNER = '9000000001'
const TIMES = 3
const TYPING_MS = 5000
const SLOWED = 4

/** Somebody who has never had the app opens it on a bad line, with a cheap phone. */
export default async function firstVisit(bench: Bench): Promise<void> {
  const visits: Visit[] = []
  for (let run = 0; run < TIMES; run++) {
    await bench.standIn.call('POST /standin/reset')
    visits.push(await visit(bench))
  }
  const figure = (what: string, part: keyof Visit, atMost: number) => {
    // Milliseconds become seconds with one decimal: 5,432 becomes 54, then 5.4.
    const value = Math.round(median(visits.map((visit) => visit[part])) / 100) / 10
    bench.figure({ what: `A first visit on a slow line: ${what}`, value, unit: 's', atMost, slowed: SLOWED })
  }
  figure('to the login', 'login', 5.5)
  figure('from the number to the field for the code', 'codeField', 1.5)
  figure('from the code to the home', 'home', 4.5)
}

interface Visit {
  readonly login: number
  readonly codeField: number
  readonly home: number
}

async function visit({ standIn }: Bench): Promise<Visit> {
  // 400,000 bits are 50 kB a second, so 100 kB need at least two seconds, besides the round trips.
  const line = await SlowLine.to(standIn.url, { bitsPerSecond: 400_000, roundTripMs: 400 })
  const phone = await Phone.switchOn(line)
  const { get, page } = phone
  try {
    await phone.slowDown(SLOWED)
    const login = await timed(async () => {
      // Goes on as soon as the answer begins; the wait for the button then decides when the login
      // counts as there.
      await phone.page.goto('/', { waitUntil: 'commit' })
      await get('v2-login-aage').waitFor()
    })
    await get('v2-login-aage').tap()
    await get('v2-login-phone').fill(OWNER)
    // The time that somebody needs to type a number. It lies between two timed parts and counts in
    // neither, but the app can use it to load ahead.
    await wait(TYPING_MS)
    const codeField = await timed(async () => {
      await get('v2-login-aage').tap()
      await get('v2-otp-0').waitFor()
    })
    // Nobody's own line brings it.
    const { code } = await standIn.call(`GET /standin/code?phone=${OWNER}`)
    const home = await timed(async () => {
      await get('v2-otp-0').fill(code)
      // A chat counts with its last words.
      await page.locator('[data-testid^="v2-hisaab-"]').filter({ hasText: 'Vikram' }).first().waitFor()
    })
    return { login, codeField, home }
  } finally {
    // Runs after a failure, too, so no phone or line is left over; the phone goes before the line
    // that it uses.
    await phone.switchOff()
    await line.end()
  }
}
