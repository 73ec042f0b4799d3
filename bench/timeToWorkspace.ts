import type { Phone } from '../e2e/Phone.ts'
import { median } from './Bench.ts'

const TIMES = 5

/** How long a workspace takes from the tap until this element shows a figure, in ms. */
export async function timeToWorkspace(phone: Phone, tab: string, figure: string): Promise<number> {
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) {
    times.push(await timeOnce(phone, tab, figure))
    await phone.get('v2-tab-0').tap()
  }
  return Math.round(median(times))
}

/** Measured in the page: the way to it and back would count else. */
const timeOnce = ({ page }: Phone, tab: string, figure: string) =>
  page.evaluate(
    ([tab, figure]) =>
      new Promise<number>((done) => {
        const start = performance.now()
        const look = () => {
          const text = document.querySelector(`[data-testid="${figure}"]`)?.textContent ?? ''
          if (/\d/.test(text)) done(performance.now() - start)
          else requestAnimationFrame(look)
        }
        document.querySelector<HTMLElement>(`[data-testid="${tab}"]`)!.click()
        requestAnimationFrame(look)
      }),
    [tab, figure],
  )
