/*
 * Takes two figures from one phone: the time to open the workspace, and the longest frame while
 * typing into its search. The processor is slowed differently for each, and runs at full speed
 * while the shop is changed in between.
 */
import type { Bench } from './Bench.ts'
import { onBarePage } from './barePage.ts'
import { longestWhileTyping } from './longestFrame.ts'
import { timeToWorkspace } from './timeToWorkspace.ts'

/** The shelf of a shop with 2,400 goods. */
export default async function stock(bench: Bench): Promise<void> {
  const { shops } = await bench.standIn.call('GET /standin/world')
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')

  await phone.slowDown(6)
  const opened = await timeToWorkspace(phone, 'v2-tab-2', 'v2-stock-botlein')
  const what = 'The workspace Stock, from the tap to its total'
  bench.figure({ what, value: opened, unit: 'ms', atMost: 500, slowed: 6 })

  await phone.slowDown(1)
  // Needed again, because timeToWorkspace leaves the phone on the first tab.
  await phone.get('v2-tab-2').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shops[2].id}`).tap()
  await phone.page.getByText('₹800').first().waitFor()
  const slowed = 4
  await phone.slowDown(slowed)
  const search = phone.get('v2-stock-khoj')
  await search.tap()
  const value = await longestWhileTyping(phone, search, 'golden lotus')
  await phone.page.getByText('Golden Lotus').first().waitFor()
  const typing = 'Typing into the search of 2,400 goods, the longest frame'
  // Slowed as much as the search was, since the two are set against each other in the table.
  const bare = await onBarePage(bench, 'typing', slowed)
  bench.figure({ what: typing, value, unit: 'ms', atMost: 50, slowed, bare })
}
