import { drawRegisterPage } from '../backend/media/drawRegisterPage.ts'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'

const [OWNER, MANAGER] = ['9000000001', '9000000003'] as const

async function openExpense(phone: Phone): Promise<void> {
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-khate-kharch').tap()
}

async function write(phone: Phone, rupees: string): Promise<void> {
  await phone.get('v2-kharch-mad-transport').tap()
  await phone.get('v2-kharch-rakam').fill(rupees)
  await phone.get('v2-kharch-likho').tap()
}

road('who has called his entry the same as a colleague’s has a way back', async ({ phone, newPhone, standIn }) => {
  const written = async () => {
    const { expenses } = await standIn.call('GET /standin/world')
    return expenses.filter(({ amount }: { amount: number }) => amount === 310).length
  }
  const [{ id }] = (await standIn.call('GET /standin/world')).shops
  const his = await newPhone()
  for (const [one, who] of [
    [his, MANAGER],
    [phone, OWNER],
  ] as const) {
    await one.signIn(who)
    await one.get('v2-tab-3').tap()
    await one.get('v2-scope-button').tap()
    await one.get(`v2-scope-${id}`).tap()
  }
  await openExpense(his)
  await write(his, '310')
  // The first entry has to be on the server before the owner writes his, or there would be nothing
  // for it to resemble.
  await expect.poll(written).toBe(1)

  await openExpense(phone)
  await write(phone, '310')
  await expect(phone.get('written')).toContainText('₹310')
  await phone.get('v2-supd-wahi').tap()
  await expect(phone.get('v2-kharch-rakam')).toHaveCount(0)
  // Calling it the same adds nothing, so the count stays at 1 until the entry is sent after all.
  expect(await written()).toBe(1)

  await openExpense(phone)
  await phone.get('entry-after-all').tap()
  await expect(phone.get('v2-kharch-rakam')).toHaveValue('310')
  await phone.get('v2-kharch-likho').tap()
  await expect.poll(written).toBe(2)
})

road('of a typed sale that is there in part the rest is written', async ({ phone, standIn }) => {
  const sheets = async () => (await standIn.call('GET /standin/world')).daily_sales
  await phone.signIn('9000000006')
  const before = (await sheets()).length
  const buffer = Buffer.from(await drawRegisterPage('A bill', { longSide: 900 }).bytes())
  const enter = async (rows: number) => {
    await phone.page.goto('/gallery.html?phone#SalesByHand.older')
    // The second time the address is unchanged, and going there loads nothing. The reload makes
    // the page start afresh.
    await phone.page.reload()
    await phone.get('gallery-sale-whisky').tap()
    const picker = phone.page.waitForEvent('filechooser')
    await phone.get('bill-add').tap()
    await phone.get('bill-gallery').tap()
    await (await picker).setFiles({ name: 'bill.jpg', mimeType: 'image/jpeg', buffer })
    await phone.get('sale-search').fill('Lantern')
    const fields = await phone.page.locator('[data-testid^="sale-qty-"]').all()
    // enter(2) fills 1, 2, 0, 0 and so on, enter(3) fills 1, 2, 3, 0. The two sales differ in
    // their third row alone.
    for (const [at, field] of fields.entries()) await field.fill(at < rows ? `${at + 1}` : '0')
  }
  const send = async () => {
    await phone.get('sale-review').tap()
    await phone.get('summary-submit').tap()
    await phone.get('sale-send').tap()
  }
  await enter(2)
  await send()
  await expect.poll(async () => (await sheets()).length).toBe(before + 1)
  await enter(3)
  await send()
  await expect(phone.get('written-0')).toBeChecked()
  await phone.get('v2-supd-wahi').tap()
  await send()
  await expect.poll(async () => (await sheets()).length).toBe(before + 2)
  // Two of the three rows were written with the first sale, which leaves one line for the second.
  expect((await sheets()).at(-1).lines).toHaveLength(1)
})
