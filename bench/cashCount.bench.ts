import { type Bench, median } from './Bench.ts'

const MANAGER = '9000000003'
const TIMES = 9

/** How long a digit takes in the panel that lies over a group of 10,000 messages. */
export default async function cashCount(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn(MANAGER)
  const group = phone.page.locator('[data-testid^="v2-hisaab-"]', { hasText: 'Balaji Wines Station Road' })
  await group.first().tap()
  await phone.get('v2-photo').tap()
  await phone.get('v2-srot-cash_count').tap()
  await phone.get('cash-note-500').tap()
  await phone.slowDown(6)
  const times: number[] = []
  for (let run = 0; run < TIMES; run++) {
    await phone.page.evaluate(watchNextTotal)
    await phone.page.keyboard.type(String((run % 5) + 1))
    times.push(await phone.page.evaluate(() => window.totalShown!))
    await phone.page.keyboard.press('Backspace')
    // Beyond the pause after which it is written to the phone.
    await phone.page.waitForTimeout(600)
  }
  const value = Math.round(median(times))
  bench.figure({
    what: 'A digit of a cash count on screen, over 10,000 messages',
    value,
    unit: 'ms',
    atMost: 50,
    slowed: 6,
  })
}

declare global {
  interface Window {
    totalShown?: Promise<number>
  }
}

/** Runs in the page: from the key to the frame that shows the new total. */
function watchNextTotal() {
  const total = document.querySelector('[data-testid="cash-count-total"]')!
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
