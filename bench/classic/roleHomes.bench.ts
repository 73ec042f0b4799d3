/*
 * Clicks through the tabs of one home twice, the first time unmeasured and at full speed, the
 * second time slowed, and reports the longest task of the second round.
 */
import type { Bench } from '../Bench.ts'
import { longestTask } from '../longestTask.ts'

const SLOWED = 4
/**
 * Home comes last, so the next round starts there and its first click changes the tab.
 */
const TABS = ['inventory', 'cash', 'chat', 'home']

/** A manager's older home, from tab to tab. */
export default async function roleHomes(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'roleHomes')
  await phone.get('home-yesterday').getByRole('table').waitFor()
  const goRound = () =>
    phone.page.evaluate(async (tabs) => {
      for (const tab of tabs) {
        document.querySelector<HTMLElement>(`[data-testid="main-tab-${tab}"]`)?.click()
        // Four tabs of 1.5 s make a round of about 6 s.
        await new Promise((done) => setTimeout(done, 1500))
      }
    }, TABS)
  // Once for the code that comes with them.
  await goRound()
  await phone.slowDown(SLOWED)
  await phone.page.waitForTimeout(1000)
  const what = 'An older home, from tab to tab, the page blocked at most'
  bench.figure({ what, value: await longestTask(phone, goRound), unit: 'ms', atMost: 50, slowed: SLOWED })
}
