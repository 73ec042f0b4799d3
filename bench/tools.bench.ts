/*
 * Measures, for five tools, how long the list of tools and then the tool itself take to appear on
 * a slow line. Each tool gets a new phone and a new line, so that nothing fetched for one is there
 * for the next. The list is the same five times, so its median is given; each tool has a figure of
 * its own.
 */
import { Phone } from '../e2e/Phone.ts'
import { type Bench, median, timed } from './Bench.ts'
import { SlowLine } from './SlowLine.ts'

const OWNER = '9000000001'
const SLOWED = 4
const SLOW = { bitsPerSecond: 400_000, roundTripMs: 400 }
/** Those that need the most files and bytes. */
const HEAVIEST = {
  staff: 'staff',
  excise: 'excise',
  bill: "a supplier's bill",
  received: 'goods received',
  audit: 'an audit',
}

/** A bad line and a cheap phone, which has the app but nothing of the classic interface. */
export default async function tools(bench: Bench): Promise<void> {
  const opened = []
  for (const tool of Object.keys(HEAVIEST)) opened.push(await open(bench, tool))
  // Turns milliseconds into seconds with one decimal: 3,449 ms become 3.4 s.
  const figure = (what: string, ms: number, atMost: number) =>
    bench.figure({ what, value: Math.round(ms / 100) / 10, unit: 's', atMost, slowed: SLOWED })
  figure('"More tools" on a slow line: the list', median(opened.map(({ list }) => list)), 1)
  for (const [at, name] of Object.values(HEAVIEST).entries())
    figure(`"More tools" on a slow line: ${name}, opened for the first time`, opened[at]!.page, 4)
}

async function open({ standIn }: Bench, tool: string): Promise<{ list: number; page: number }> {
  // It is slow only once the phone has the app.
  const speed = { bitsPerSecond: 100_000_000, roundTripMs: 2 }
  const line = await SlowLine.to(standIn.url, speed)
  const phone = await Phone.switchOn(line, { keepsApp: true })
  const { page, get } = phone
  try {
    await phone.signIn(OWNER)
    // The worker must be active before the app is opened again, so that this second start can go
    // through it.
    await page.evaluate(async () => void (await navigator.serviceWorker.ready))
    await phone.open()
    await get('v2-inbox-scroll').waitFor()
    // Changes the very object that was handed to the line; a new one would leave the line with the
    // old speed.
    Object.assign(speed, SLOW)
    await phone.slowDown(SLOWED)
    await get('v2-setting-kholo').tap()
    await get('v2-setting-tools').waitFor()
    const list = await timed(async () => {
      await get('v2-setting-tools').tap()
      await get('tool-help').waitFor()
    })
    const toPage = await timed(async () => {
      await get(`tool-${tool}`).tap()
      // Looks in the second open dialog, so a heading in the first doesn't end the time.
      await page.locator('dialog[open]').nth(1).locator('h1').first().waitFor()
    })
    return { list, page: toPage }
  } finally {
    await phone.switchOff()
    await line.end()
  }
}
