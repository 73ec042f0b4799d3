/*
 * Renders the team's cash box with four balances and checks its total, the row of a negative
 * balance and the absence of a zero one.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readTeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { testView } from '#kit/testView.tsx'
import { TeamBox } from './TeamBox.tsx'

test('whoever is below zero stands there with his minus, and takes nothing from what the others hold', async () => {
  // The index serves as id, so row 0 owes 11,266 and row 1 has nothing. The total is 9,200.50 +
  // 3,000.
  const team = [-11_266, 0, 9200.5, 3000].map((current_balance, at) =>
    readTeamCashBalance(new JsonFields({ user_id: `${at}`, full_name: `Person ${at}`, current_balance })),
  )
  testView(<TeamBox team={team} />)
  await expect.element(page.getByTestId('v2-khate-team-jod')).toHaveTextContent('₹12,200.50')
  await expect
    .element(page.getByTestId('v2-khate-team-0'))
    .toHaveTextContent('Person 0Below zero, not in the total above−₹11,266')
  await expect.element(page.getByTestId('v2-khate-team-1')).not.toBeInTheDocument()
})
