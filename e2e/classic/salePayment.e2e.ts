import { drawRegisterPage } from '../../backend/media/drawRegisterPage.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const

road(
  'how a sale was paid is typed with it, and put right by a manager and an owner',
  async ({ phone, newPhone, standIn }) => {
    // Counts on new sheets being put at the end. A correction changes its sheet in place, so this
    // still finds the same one afterwards.
    const newest = async () => (await standIn.call('GET /standin/world')).daily_sales.at(-1)
    // Starts at the sheet's own page and ends with sending. Ways that aren't named keep what their
    // fields hold.
    const pay = async (on: Phone, ways: Readonly<Record<string, string>>) => {
      await on.get('sale-review').tap()
      await on.get('summary-submit').tap()
      await on.get('sale-payment').tap()
      for (const [way, rupees] of Object.entries(ways)) await on.get(`paid-${way}`).fill(rupees)
      await on.get('paid-save').tap()
      await on.get('sale-send').tap()
    }
    await phone.signIn(SALESMAN)
    await phone.page.goto('/gallery.html?phone#SalesByHand.older')
    await phone.get('gallery-sale-whisky').tap()
    await phone.get('sale-search').fill('Mayurgarh Gold')
    const fields = phone.page.locator('[data-testid^="sale-qty-"]')
    // all() takes the fields that are there at that moment and doesn't wait, so the first one has
    // to have appeared.
    await fields.first().waitFor()
    for (const field of await fields.all()) await field.fill('1')
    const buffer = Buffer.from(await drawRegisterPage('A bill', { longSide: 900 }).bytes())
    // Listening starts before the tap that opens the picker, or the event could be missed.
    const picker = phone.page.waitForEvent('filechooser')
    await phone.get('bill-add').tap()
    await phone.get('bill-gallery').tap()
    await (await picker).setFiles([{ name: 'bill.jpg', mimeType: 'image/jpeg', buffer }])
    await expect(phone.get('bill-count')).toHaveText('1 image attached')
    await pay(phone, { upi: '500', credit: '100' })
    await expect(phone.page.getByText('submitted successfully!').first()).toBeVisible()
    const { id, amount, ...sheet } = await newest()
    // With an amount of 2,000 the cash is 2,000 - 500 - 100 = 1,400. Credit stands apart from what
    // was paid.
    expect([sheet.paid, sheet.credit]).toEqual([{ cash: amount - 600, card: 0, upi: 500 }, 100])

    const open = async (who: string) => {
      const on = await newPhone()
      await on.signIn(who)
      await on.page.goto('/gallery.html?phone#SalesHistory.older')
      await on.get('gallery-history').tap()
      return on
    }
    /** Sheets of one day and shop stand in a group. */
    const show = async (on: Phone) => {
      const group = on.page.locator('[data-testid^="history-group-"]').first()
      const alone = on.get(`history-open-${id}`)
      // Waits for whichever of the two comes. first() is needed because both may match, and a
      // locator that waits must point to one element.
      await alone.or(group).first().waitFor()
      if (await alone.isVisible()) return alone.tap()
      await group.tap()
      await on.get(`history-group-sale-${id}`).tap()
    }
    // Types just the UPI amount, so the credit of 100 must stay and cash takes up the change: of
    // 2,000 with 700 by UPI, 1,200 is cash.
    const correct = async (on: Phone, upi: string) => {
      await show(on)
      await on.get('sale-details-edit').tap()
      await pay(on, { upi })
      await expect(on.page.getByText('updated successfully!').first()).toBeVisible()
      const { paid, credit } = await newest()
      expect([paid, credit]).toEqual([{ cash: amount - 100 - Number(upi), card: 0, upi: Number(upi) }, 100])
    }
    const manager = await open(MANAGER)
    await correct(manager, '700')
    // Approved after his correction, so that the owner below finds the sheet among the approved
    // ones.
    await show(manager)
    await manager.get('parcha-manzoor').tap()
    await manager.get('parcha-manzoor-haan').tap()
    await expect(manager.page.getByText('Daily sales record approved successfully')).toBeVisible()

    const owner = await open(OWNER)
    await owner.get('history-status-approved').tap()
    await owner.get(`history-shop-${sheet.shopId}`).tap()
    await correct(owner, '300')
    // The owner's correction doesn't send an approved sheet back to pending.
    expect((await newest()).status).toBe('approved')
  },
)
