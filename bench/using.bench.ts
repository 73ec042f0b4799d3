/*
 * Measures the time to a workspace, then the longest frames of typing and tapping, on one phone
 * throughout. The later figures are set beside the same act on a bare page, measured once for
 * typing and once for a tap. The order matters: the message is typed in the chat that the last
 * measured tap has opened.
 */
import type { Phone } from '../e2e/Phone.ts'
import { type Bench, median } from './Bench.ts'
import { onBarePage } from './barePage.ts'
import { finger, longestWhileTyping, usualFrame } from './longestFrame.ts'

const MANAGER = '9000000003'
const TIMES = 5
const REST_MS = 2000

/** What one does all day: going to a workspace, tapping, typing. */
export default async function using(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn(MANAGER)

  await phone.slowDown(6)
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) {
    times.push(await timeToToday(phone))
    // Back to the first tab, so that the next round has to open the workspace again.
    await phone.get('v2-tab-0').tap()
  }
  const what = 'The workspace Today, from the tap to its total'
  bench.figure({ what, value: Math.round(median(times)), unit: 'ms', atMost: 500, slowed: 6 })

  const slowed = 4
  await phone.slowDown(slowed)
  // Slowed like the phone, or the comparison would not hold.
  const bare = { typing: await onBarePage(bench, 'typing', slowed), tap: await onBarePage(bench, 'tap', slowed) }
  const figure = (what: string, value: number, bare: number) =>
    bench.figure({ what: `${what}, the longest frame`, value, unit: 'ms', atMost: 50, slowed, bare })
  const typing = (field: string) => longestWhileTyping(phone, phone.get(field), 'Balaji Wines')

  figure('Typing into the search of the chats', await typing('v2-inbox-search'), bare.typing)
  await phone.get('v2-inbox-search').fill('')
  // Always the first one after a start: the next ones find all code warm.
  let tap: () => Promise<void>
  // Has to run before each measured tap, since it also sets `tap` for the page just opened. The
  // rest keeps the work of starting out of the frames.
  const start = async () => {
    await phone.open('/home')
    await phone.get('v2-inbox-scroll').waitFor()
    await phone.page.waitForTimeout(REST_MS)
    tap = await finger(phone, phone.page.locator('[data-testid^="v2-hisaab-"]').first())
  }
  // Preparation and measured act are passed separately, so that the restart isn't counted with the
  // tap.
  const tapped = await usualFrame(phone, start, async () => {
    await tap()
    // Its messages come a moment later.
    await phone.page.waitForTimeout(2 * REST_MS)
  })
  await phone.get('v2-likhiye').waitFor()
  figure('A tap on a chat', tapped, bare.tap)
  figure('Typing a message', await typing('v2-likhiye'), bare.typing)
}

/** Measured in the page: the way to it and back would count else. */
const timeToToday = ({ page }: Phone) =>
  page.evaluate(
    () =>
      new Promise<number>((done) => {
        // The clock starts before the click, so the click's own handlers count too. After that,
        // one look a frame finds the total.
        const start = performance.now()
        const look = () => {
          if (document.querySelector('[data-testid=v2-aaj-kul-jod]')) done(performance.now() - start)
          else requestAnimationFrame(look)
        }
        document.querySelector<HTMLElement>('[data-testid=v2-tab-1]')!.click()
        requestAnimationFrame(look)
      }),
  )
