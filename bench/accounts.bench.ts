/*
 * Measures how long the Accounts tab takes to show a shop's cash and its sales on a slowed phone.
 * The shop is chosen beforehand, as the figures belong to one shop.
 */
import type { Bench } from './Bench.ts'
import { timeToWorkspace } from './timeToWorkspace.ts'

/** The cash of a shop, who holds it, and what has moved it. */
export default async function accounts(bench: Bench): Promise<void> {
  const { shops } = await bench.standIn.call('GET /standin/world')
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shops[0].id}`).tap()
  // The workspace has been open once before timing starts, so the first load isn't part of the
  // figures.
  await phone.get('v2-khate-bikri-note').waitFor()
  await phone.get('v2-tab-0').tap()
  // Slowed only now, so that signing in and choosing the shop stay quick.
  await phone.slowDown(6)
  for (const [name, figure] of [
    ['the cash', 'v2-khate-balance'],
    ['the sales', 'v2-khate-bikri-nakad'],
  ] as const) {
    const value = await timeToWorkspace(phone, 'v2-tab-3', figure)
    const what = `The workspace Accounts, from the tap to ${name}`
    bench.figure({ what, value, unit: 'ms', atMost: 500, slowed: 6 })
  }
}
