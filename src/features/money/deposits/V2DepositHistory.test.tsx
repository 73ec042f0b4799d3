/*
 * Checks that the button below the list leads to the very last deposit, and is gone once that one
 * is shown.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { CashDeposits } from '#backend/cash/CashDeposits.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { testView } from '#kit/testView.tsx'
import V2DepositHistory from './V2DepositHistory.tsx'

test('deposits are listed to the last one', async () => {
  const { platform, world } = testApp()
  const deposits = world.get(CashDeposits)
  const oldest = deposits.all.at(-1)!
  // Copies of the oldest deposit with ids of their own, old-0 to old-59, so that old-59 ends the
  // list.
  deposits.all = [...deposits.all, ...Array.from({ length: 60 }, (_, at) => ({ ...oldest, id: `old-${at}` }))]
  const view = testView(null, platform)
  await signIn({ app: view.app, world }, '9000000003')
  // The view asks for the user's rights as it is drawn, so the session must be there first.
  await view.app.get(AuthProvider).restoreSession()
  view.redraw(<V2DepositHistory shopId={oldest.shopId} close={() => {}} />)
  const [last, more] = [page.getByTestId('v2-deposit-old-59'), page.getByTestId('v2-deposit-more')]
  while (!last.query()) {
    await expect.element(more).toBeVisible()
    await more.click()
    await expect.poll(() => last.query() ?? more.query()).toBeTruthy()
  }
  await expect.poll(() => more.query()).toBeNull()
})
