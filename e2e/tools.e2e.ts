import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'

const ROLES = {
  owner: '9000000001',
  admin: '9000000002',
  manager: '9000000003',
  'assistant manager': '9000000004',
  executive: '9000000005',
  salesman: '9000000006',
}

async function openTools({ get }: Phone) {
  await get('v2-setting-kholo').tap()
  await get('v2-setting-tools').tap()
  await get('tool-help').waitFor()
}

road('every tool opens for whom it is, and leads back to the list', async ({ newPhone }) => {
  const tryAll = async ([role, number]: [string, string]) => {
    const phone = await newPhone()
    const { page, get } = phone
    await phone.signIn(number)
    await openTools(phone)
    const top = page.locator('dialog[open]').last()
    const tools = await page
      .locator('[data-testid^="tool-"]')
      .evaluateAll((rows) => rows.map((row) => row.dataset.testid!))
    for (const tool of tools) {
      await get(tool).tap()
      await expect(page.locator('dialog[open]'), `${tool}, ${role}`).toHaveCount(2)
      await expect(top.locator('h1').first(), `${tool}, ${role}`).not.toBeEmpty()
      await page.goBack()
      await expect(page.locator('dialog[open]'), `back from ${tool}, ${role}`).toHaveCount(1)
    }
    return tools.length
  }
  expect(await Promise.all(Object.entries(ROLES).map(tryAll))).toEqual([28, 29, 29, 21, 17, 15])
})
