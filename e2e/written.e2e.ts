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
  await expect.poll(written).toBe(1)

  await openExpense(phone)
  await write(phone, '310')
  await expect(phone.get('written')).toContainText('₹310')
  await phone.get('v2-supd-wahi').tap()
  await expect(phone.get('v2-kharch-rakam')).toHaveCount(0)
  expect(await written()).toBe(1)

  await openExpense(phone)
  await phone.get('entry-after-all').tap()
  await expect(phone.get('v2-kharch-rakam')).toHaveValue('310')
  await phone.get('v2-kharch-likho').tap()
  await expect.poll(written).toBe(2)
})
