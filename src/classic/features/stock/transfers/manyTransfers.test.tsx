/*
 * Draws the approvals screen in a browser over 130 pending transfers and counts the cards: 100 at
 * first, all 130 after a tap on the button for more, which then goes away.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { Transfers } from '#backend/stock/Transfers.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import StockTransferApprovalsScreen from './StockTransferApprovalsScreen.tsx'

test('a list of more transfers than the server gives at once goes on', async () => {
  const { platform, world } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  const transfers = world.get(Transfers)
  const one = transfers.all.find(({ status }) => status === 'rejected')!
  // Each copy gets an id and a reference of its own, and all are made pending whatever the first
  // one was.
  transfers.all = Array.from({ length: 130 }, (_, i) => ({ ...one, id: `t${i}`, ref: `TR-${i}`, status: 'pending' }))
  redraw(<StockTransferApprovalsScreen close={() => {}} />)
  const cards = () => document.querySelectorAll('[data-testid^="transfer-card-"]').length
  await expect.poll(cards).toBe(100)
  await page.getByTestId('transfers-more').click()
  await expect.poll(cards).toBe(130)
  await expect.element(page.getByTestId('transfers-more')).not.toBeInTheDocument()
})
