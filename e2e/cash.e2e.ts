import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [MANAGER, EXECUTIVE, SALESMAN] = ['9000000003', '9000000005', '9000000006'] as const
const ASK = { path: '/api/finance/cash/request', method: 'POST', cut: true }

interface Held {
  readonly phone: string
  readonly balance: number
}

/**
 * Gives undefined, not 0, for somebody without a holding, so a missing record can't pass for an
 * empty pocket.
 */
async function holds(standIn: StandIn, phone: string): Promise<number | undefined> {
  const { cash_holdings } = await standIn.call('GET /standin/world')
  return cash_holdings.find((one: Held) => one.phone === phone)?.balance
}

async function openCash(phone: Phone) {
  await phone.get('v2-setting-kholo').tap()
  await phone.get('v2-setting-nakad').tap()
}

road(
  'cash that is asked for moves once, though the answer is lost; a refusal reaches who asked',
  async ({ phone, newPhone, standIn }) => {
    const manager = phone
    await manager.signIn(MANAGER)
    // The strip on the first screen leads to the requests that wait for the manager.
    await manager.tapCard('v2-nakad-maang-patti')
    const card = manager.page.locator('[data-testid^="v2-saunp-mujhse-"]')
    await expect(card).toContainText('Arjun Mehta asked for ₹12,000')
    await expect(card).toContainText('Balaji Wines Main Road')
    await expect(manager.page.getByText('Expired')).toBeVisible()
    await manager.screenshot('cash-1')

    // The answer to the handover is lost, and a single tap must still do.
    await standIn.call('POST /standin/fail', { path: '/api/finance/cash/requests', method: 'POST', cut: true })
    await manager.page.locator('[data-testid^="v2-saunp-saunpo-"]').tap()
    await expect(manager.page.getByText('Handed over ₹12,000')).toBeVisible()
    await expect(manager.page.getByText('−₹12,000')).toBeVisible()
    await manager.screenshot('cash-2')
    // Moved once, 12,000 leaves the manager with 6,400 and the executive with 12,000. A second
    // move would have given the executive 24,000.
    expect([await holds(standIn, MANAGER), await holds(standIn, EXECUTIVE)]).toEqual([6400, 12_000])

    const executive = await newPhone()
    await executive.signIn(EXECUTIVE)
    await openCash(executive)
    const asked = { from: EXECUTIVE, to: MANAGER, amount: 700, reason: 'Auto' }
    await standIn.call('POST /standin/cash-request', asked)
    // Neither of them touches anything.
    await expect(executive.page.getByText('Auto')).toBeVisible()
    await expect(card).toContainText('₹700')
    await manager.page.locator('[data-testid^="v2-saunp-mana-"]').tap()
    // Blanks are no reason: the refusal must be held back with a message until there are words in
    // it.
    await manager.get('v2-saunp-mana-kaaran').fill('  ')
    await manager.get('v2-saunp-mana-bhejo').tap()
    await expect(manager.get('v2-saunp-mana-galti')).toBeVisible()
    await manager.screenshot('cash-3')
    await manager.get('v2-saunp-mana-kaaran').fill('No cash today')
    await manager.get('v2-saunp-mana-bhejo').tap()
    await expect(card).toHaveCount(0)
    // The executive's page hasn't been touched since the request; the refusal must appear there
    // unasked.
    await expect(executive.page.getByText('Refused')).toBeVisible()
    await executive.screenshot('cash-4')

    // One that runs out before his eyes.
    await standIn.call('POST /standin/cash-request', { ...asked, reason: 'Quick', seconds: 20 })
    await expect(card).toContainText('Quick')
    // After its 20 seconds the request can no longer be answered, so its card goes, but its text
    // must remain on the page.
    await expect(card).toHaveCount(0)
    await expect(manager.page.getByText('Quick')).toBeVisible()
    await manager.page.goBack()
    // Waiting for the inbox gives the next line its meaning: the strip would also be missing from
    // a page not yet drawn.
    await expect(manager.get('v2-inbox-search')).toBeVisible()
    await expect(manager.get('v2-nakad-maang-patti')).toHaveCount(0)
  },
)

road('a second tap gives nobody else his cash', async ({ phone, standIn }) => {
  // Made before the sign-in, so that it stands beside the request already there and the page
  // begins with two cards.
  await standIn.call('POST /standin/cash-request', { from: EXECUTIVE, to: MANAGER, amount: 300, reason: 'Auto' })
  await phone.signIn(MANAGER)
  await phone.tapCard('v2-nakad-maang-patti')
  const buttons = phone.page.locator('[data-testid^="v2-saunp-saunpo-"]')
  await expect(buttons).toHaveCount(2)
  // A trial does all the waiting and scrolling of a tap without tapping. The button is then at
  // rest, and the place measured next is the one where the finger comes down.
  await buttons.first().tap({ trial: true })
  const { x, y } = (await buttons.first().boundingBox())!
  await buttons.first().tap()
  // In the very moment in which the other card comes to stand there.
  await expect(buttons).toHaveCount(1)
  // A bare touch at the old place, 30 and 20 pixels inside the button. A tap through the locator
  // would wait until the button is enabled, and so miss the moment that matters.
  await phone.page.touchscreen.tap(x + 30, y + 20)
  await expect(buttons).toBeEnabled()
  // Counted after the button has become enabled again. Had the touch handed over the other cash,
  // this card would be gone as well.
  await expect(buttons).toHaveCount(1)
})

road(
  'whoever asks for cash asks once, of a shop of his and somebody who holds so much',
  async ({ phone, newPhone, standIn }) => {
    const salesman = phone
    await salesman.signIn(SALESMAN)
    await openCash(salesman)
    await salesman.get('v2-saunp-maango').tap()
    const send = (phone: Phone) => phone.get('v2-saunp-bhejo').tap()
    // Takes the phone as an argument because the salesman and the executive both choose the same
    // holder.
    const manager = (phone: Phone) => phone.page.locator('label').filter({ hasText: 'Vikram Rao' })
    await manager(salesman).tap()
    // The salesman is offered no shops to choose from, whereas the executive below must pick one.
    await expect(salesman.page.locator('button[data-testid^="v2-saunp-dukaan-"]')).toHaveCount(0)
    // Three decimals are finer than a paisa, and nothing can't be asked for.
    for (const wrong of ['12.345', '0']) {
      await salesman.get('v2-saunp-rakam').fill(wrong)
      await send(salesman)
      await expect(salesman.get('v2-saunp-galti')).toContainText('valid amount')
    }
    await salesman.screenshot('cash-5')
    await salesman.get('v2-saunp-rakam').fill('1,250.50')
    // Armed after the wrong amounts, right before the request that is meant to lose its answer.
    await standIn.call('POST /standin/fail', ASK)
    await send(salesman)
    await expect(salesman.page.getByText('Request sent')).toBeVisible()
    await expect(salesman.page.getByText('₹1,250.50', { exact: true })).toBeVisible()
    await salesman.screenshot('cash-6')
    const { cash_requests } = await standIn.call('GET /standin/world')
    // The comma is dropped and the amount kept as the number 1250.5. One record means that the
    // lost answer led to no second request.
    expect(cash_requests.filter(({ amount }: { amount: number }) => amount === 1250.5)).toHaveLength(1)

    const executive = await newPhone()
    await executive.signIn(EXECUTIVE)
    await openCash(executive)
    await executive.get('v2-saunp-maango').tap()
    await manager(executive).tap()
    // More than the manager holds, but the missing shop is reported first. The amount is refused
    // once a shop is chosen.
    await executive.get('v2-saunp-rakam').fill('99999')
    await send(executive)
    await expect(executive.get('v2-saunp-galti')).toHaveText('Select a shop first')
    await executive.page.locator('button[data-testid^="v2-saunp-dukaan-"]').first().tap()
    await send(executive)
    await expect(executive.get('v2-saunp-galti')).toHaveText('They do not have that much cash')
    await executive.screenshot('cash-7')
  },
)
