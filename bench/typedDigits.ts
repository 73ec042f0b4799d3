import type { Phone } from '../e2e/Phone.ts'
import { median } from './Bench.ts'

const TIMES = 9

/** How long a digit takes until its total is on screen, in milliseconds. The field has the focus. */
export async function typedDigits({ page }: Phone, total: string): Promise<number> {
  const times: number[] = []
  for (let run = 0; run < TIMES; run++) {
    await page.evaluate(watchNextTotal, total)
    await page.keyboard.type(String((run % 5) + 1))
    times.push(await page.evaluate(() => window.totalShown!))
    await page.keyboard.press('Backspace')
    // Beyond the pause after which a form may be written to the phone.
    await page.waitForTimeout(600)
  }
  return Math.round(median(times))
}

declare global {
  interface Window {
    totalShown?: Promise<number>
  }
}

/** Runs in the page: from the key to the frame that shows the new total. */
function watchNextTotal(testId: string) {
  const total = document.querySelector(`[data-testid="${testId}"]`)!
  window.totalShown = new Promise((done) => {
    const onKey = ({ timeStamp }: KeyboardEvent) => {
      const watcher = new MutationObserver(() => {
        watcher.disconnect()
        requestAnimationFrame(() => setTimeout(() => done(performance.now() - timeStamp)))
      })
      watcher.observe(total, { characterData: true, subtree: true, childList: true })
    }
    addEventListener('keydown', onKey, { capture: true, once: true })
  })
}
