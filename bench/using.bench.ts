import type { Phone } from '../e2e/Phone.ts'
import { type Bench, median } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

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
    await phone.get('v2-tab-0').tap()
  }
  const what = 'The workspace Today, from the tap to its total'
  bench.figure({ what, value: Math.round(median(times)), unit: 'ms', atMost: 500, slowed: 6 })

  await phone.slowDown(4)
  const figure = async (what: string, work: () => Promise<void>) =>
    bench.figure({ what, value: await longestFrame(phone, work), unit: 'ms', atMost: 50, slowed: 4 })
  const search = phone.get('v2-inbox-search')
  await figure('Typing into the search of the chats, the longest frame', () => typeInto(search))
  await search.fill('')
  await figure('A tap on a chat, the longest frame', async () => {
    await phone.page.locator('[data-testid^="v2-hisaab-"]').first().tap()
    await phone.get('v2-likhiye').waitFor()
  })
  // What the group still loads is no part of the typing.
  await phone.page.waitForTimeout(REST_MS)
  await figure('Typing a message, the longest frame', () => typeInto(phone.get('v2-likhiye')))
}

const typeInto = (field: ReturnType<Phone['get']>) => field.pressSequentially('Balaji Wines', { delay: 60 })

/** Measured in the page: the way to it and back would count else. */
const timeToToday = ({ page }: Phone) =>
  page.evaluate(
    () =>
      new Promise<number>((done) => {
        const start = performance.now()
        const look = () => {
          if (document.querySelector('[data-testid=v2-aaj-kul-jod]')) done(performance.now() - start)
          else requestAnimationFrame(look)
        }
        document.querySelector<HTMLElement>('[data-testid=v2-tab-1]')!.click()
        requestAnimationFrame(look)
      }),
  )
