/*
 * Checks in a browser what two pages tell of cash that waits for a decision. The first test
 * refuses the dashboard's questions and then lets them through; the second gives two people one
 * name. Both sign in before the page is drawn.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { CashRequests } from '#backend/cash/CashRequests.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import ApprovalsScreen from './ApprovalsScreen.tsx'
import CashDashboardModern from './CashDashboardModern.tsx'
import { CashLists } from './CashLists.ts'

test('a dashboard that could not ask what waits does not say that nothing does', async () => {
  const { platform, world, order } = testApp()
  const view = testView(null, platform)
  await signIn({ app: view.app, world }, '9000000003')
  // The dashboard also lists the user's own deposits.
  await order('fail', { path: '/api/finance/cash/submissions', status: 403, times: 2 })
  // These refusals are meant for the first round of questions, so that the refresh further down
  // gets real answers.
  await order('fail', { path: '/api/finance/cash/collections', status: 403 })
  await order('fail', { path: '/api/finance/cash/requests', status: 403 })
  const input = { shopId: world.get(Shops).all[0]!.id, role: 'manager' }
  view.redraw(<CashDashboardModern {...input} close={() => {}} />)
  const card = page.getByTestId('modern-approvals')
  // A dash stands for "not known"; a 0 here would claim that nothing waits.
  await expect.element(card).toHaveTextContent('Pending Approvals—')
  await view.app.get(CashLists).refreshAll()
  await expect.poll(() => card.element().textContent).toMatch(/[1-9] items/)
})

test('who waits for cash is told from a colleague of the same name', async () => {
  const { platform, world } = testApp()
  const [{ id, shopId, requester }] = world.get(CashRequests).all as [CashRequests['all'][number]]
  const { firstName, lastName } = requester
  // Done before the page is drawn, so that it finds two people whom the name alone can't tell
  // apart.
  Object.assign(world.get(People).known('9000000004')!, { firstName, lastName })
  const view = testView(null, platform)
  await signIn({ app: view.app, world }, '9000000003')
  view.redraw(<ApprovalsScreen shopId={shopId} close={() => {}} />)
  await page.getByTestId('approvals-requests').click()
  // The name must be followed by dots and three digits. Until the row is there the text is
  // undefined, which only fails that one try of the poll.
  await expect.poll(() => page.getByTestId(`waiting-${id}`).query()?.textContent).toMatch(/ · •••• ••\d{3}/)
})
