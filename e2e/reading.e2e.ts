import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const

interface Told {
  message: { id: string }
}

async function salesGroup(standIn: StandIn): Promise<string> {
  const { chat } = await standIn.call('GET /standin/world')
  return chat.find(({ profile }: { profile: string }) => profile === 'sales').id
}

async function openSales(phone: Phone, number: string) {
  await phone.signIn(number)
  await phone.page.locator('[data-testid^="v2-hisaab-"]').first().tap()
  await expect(phone.get('v2-chat-suchi')).toBeVisible()
}

const surface = (phone: Phone, id: string) => phone.get(`v2-message-surface-${id}`)

road(
  'he stands where he stopped reading, keeps his place, and has read what he has seen',
  async ({ phone, standIn }) => {
    const group_id = await salesGroup(standIn)
    await openSales(phone, MANAGER)
    await expect(phone.get('v2-unread-divider')).toHaveText('120 unread messages')
    await expect(phone.get('v2-unread-divider')).toBeInViewport()
    const top = () => phone.get('v2-unread-divider').evaluate((line) => Math.round(line.getBoundingClientRect().top))
    const before = await top()
    await standIn.call('POST /standin/message', { group_id, from: SALESMAN, body: 'Just now' })
    await expect(phone.get('v2-naye-sandesh')).toHaveText('1')
    expect(Math.abs((await top()) - before)).toBeLessThan(2)
    await phone.get('v2-neeche-jao').tap()
    await expect(phone.page.getByText('Just now', { exact: true })).toBeInViewport()
    await expect(phone.get('v2-neeche-jao')).toHaveCount(0)

    await phone.page.goBack()
    await expect(phone.get('v2-chat-suchi')).toHaveCount(0)
    await phone.offline()
    await phone.page.locator('[data-testid^="v2-hisaab-"]').first().tap()
    await expect(phone.page.getByText('Just now', { exact: true })).toBeInViewport()
    await expect(phone.get('v2-unread-divider')).toHaveCount(0)
  },
)

road(
  'a notice is said in his language, a spoilt one says nothing half, and both show what was posted',
  async ({ phone, standIn }) => {
    const group_id = await salesGroup(standIn)
    await openSales(phone, OWNER)
    await expect(phone.get('v2-unread-divider')).toBeVisible()
    const post = async (key: string, params = {}): Promise<string> =>
      ((await standIn.call('POST /standin/notice', { group_id, key, params, actor: 'Parkhi' })) as Told).message.id
    const whole = await post('sale_posted')
    await expect(surface(phone, whole)).toContainText('64 items · 214 bottles · ₹41,250.50')
    const spoilt = await post('sale_pages_missing', { missing_pages: [{ page_no: 0 }] })
    await expect(surface(phone, spoilt)).toContainText('Message details are incomplete')
    await surface(phone, spoilt).locator('summary').tap()
    await expect(phone.get(`v2-original-${spoilt}`)).toHaveText('Do panne baaki hain')

    const report = await post('daily_declaration_recorded')
    await expect(surface(phone, report).locator('[data-testid^="v2-hisaab-card-"]').first()).toContainText('₹27,450')
    const odd = await post('daily_declaration_recorded', { new_field: 1 })
    await expect(surface(phone, odd)).toContainText('Sent · version 1')
    await expect(surface(phone, odd).locator('[data-testid^="v2-hisaab-card-"]')).toHaveCount(0)
  },
)

road('a message has its menu, and tells by itself when somebody has read it', async ({ phone, newPhone, standIn }) => {
  await openSales(phone, MANAGER)
  await phone.get('v2-neeche-jao').tap()
  const own = phone.page.locator('[data-testid^="v2-message-surface-"]').filter({ hasText: 'कल 20 पेटी' })
  await own.click({ button: 'right' })
  await expect(phone.get('v2-message-menu')).toBeVisible()
  await phone.page.goBack()
  await expect(phone.get('v2-message-menu')).toHaveCount(0)
  await own.locator('[data-testid^="v2-tick-"]').tap()
  const read = phone.get('message-info-read-heading')
  await expect(read).toContainText('0')

  const owner = await newPhone()
  await openSales(owner, OWNER)
  await expect(read).toContainText('1')

  await phone.page.goBack()
  await expect(read).toHaveCount(0)
})

road('nothing of the group stays when he signs out in another window', async ({ phone }) => {
  await openSales(phone, MANAGER)
  await expect(phone.get('v2-unread-divider')).toBeVisible()
  const other = await phone.newWindow()
  await other.goto('/home')
  await other.getByTestId('v2-setting-kholo').tap()
  await other.getByTestId('v2-setting-bahar').tap()
  await other.getByTestId('v2-bahar-haan').tap()
  await expect(phone.page.locator('article')).toHaveCount(0)
})
