import type { Phone } from '../e2e/Phone.ts'
import { type Bench, median } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

const TIMES = 5

/** The shelf of a shop with 2,400 goods. */
export default async function stock(bench: Bench): Promise<void> {
  const { shops } = await bench.standIn.call('GET /standin/world')
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')

  await phone.slowDown(6)
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) {
    times.push(await timeToStock(phone))
    await phone.get('v2-tab-0').tap()
  }
  const what = 'The workspace Stock, from the tap to its total'
  bench.figure({ what, value: Math.round(median(times)), unit: 'ms', atMost: 500, slowed: 6 })

  await phone.slowDown(1)
  await phone.get('v2-tab-2').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shops[2].id}`).tap()
  await phone.page.getByText('₹800').first().waitFor()
  await phone.slowDown(4)
  const search = phone.get('v2-stock-khoj')
  await search.tap()
  const value = await longestFrame(phone, () => search.pressSequentially('golden lotus', { delay: 60 }))
  await phone.page.getByText('Golden Lotus').first().waitFor()
  const typing = 'Typing into the search of 2,400 goods, the longest frame'
  bench.figure({ what: typing, value, unit: 'ms', atMost: 50, slowed: 4 })
}

/** Measured in the page: the way to it and back would count else. */
const timeToStock = ({ page }: Phone) =>
  page.evaluate(
    () =>
      new Promise<number>((done) => {
        const start = performance.now()
        const look = () => {
          if (document.querySelector('[data-testid=v2-stock-botlein]')) done(performance.now() - start)
          else requestAnimationFrame(look)
        }
        document.querySelector<HTMLElement>('[data-testid=v2-tab-2]')!.click()
        requestAnimationFrame(look)
      }),
  )
