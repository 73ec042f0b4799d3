import { expect, road } from './road.ts'

const [OWNER, MANAGER, SALESMAN, STRANGER] = ['9000000001', '9000000003', '9000000006', '9000000010'] as const

interface Held {
  id: string
  phone: string
}

road(
  'a manager adds a salesman on a bad line: he is there once, and sees his shop alone',
  async ({ phone, standIn, newPhone }) => {
    await phone.signIn(MANAGER)
    await phone.open('/v2/team')
    await phone.get('v2-team-jodo').tap()
    await phone.get('v2-saathi-naam').fill('Ravi Kumar')
    await phone.get('v2-saathi-phone').fill('9000000031')
    // A manager is not offered the manager role; the owner in the next road is.
    await expect(phone.get('v2-saathi-role-manager')).toHaveCount(0)
    await phone.page.getByLabel('Balaji Wines Lake View').check()
    // The draft has to be stored before the reload, or the form could come back empty for no fault
    // of its own.
    await phone.remembers('Ravi Kumar')
    await phone.page.reload()
    await phone.get('v2-team-jodo').tap()
    await expect(phone.get('v2-saathi-phone')).toHaveValue('9000000031')
    await standIn.call('POST /standin/fail', { path: '/api/admin/users', method: 'POST', cut: true })
    await phone.get('v2-saathi-bhejo').tap()
    const [failed, added] = [phone.get('v2-saathi-galti'), phone.page.getByText('added to the team')]
    // A browser may ask a second time by itself, and then one tap is enough.
    await expect(failed.or(added)).toBeVisible()
    // Tapped again only if the failure shows. An unconditional second tap could hit a form that
    // has already succeeded.
    if (await failed.isVisible()) await phone.get('v2-saathi-bhejo').tap()
    await expect(added).toBeVisible()
    const list = phone.page.locator('[data-testid^="v2-team-khol-"]')
    // The card masks the number down to its last three digits: 9000000031 is shown as •••• ••031.
    await expect(list.filter({ hasText: 'Ravi Kumar' })).toContainText('Balaji Wines Lake View · •••• ••031')
    await expect(phone.get('join-consent')).toHaveCount(0)
    const { people } = await standIn.call('GET /standin/world')
    // Both the cut attempt and its repeat reached for the same number, and they may leave one
    // person only.
    expect(people.filter((person: Held) => person.phone === '9000000031')).toHaveLength(1)

    const his = await newPhone()
    await his.signIn('9000000031')
    const shops = his.page.locator('[data-testid^="v2-hisaab-"]')
    await expect(shops).toHaveCount(1)
    await expect(shops).toContainText('Balaji Wines Lake View')
    // Opening the address directly must not help a salesman either: he lands on his home page.
    await his.open('/v2/team')
    await his.page.waitForURL('**/home')
  },
)

road(
  'somebody with a shop of her own agrees to join, and her next sign-in opens this company',
  async ({ phone, standIn, newPhone }) => {
    await phone.signIn(OWNER)
    await phone.passCodePause()
    await phone.open('/v2/team')
    await phone.get('v2-team-jodo').tap()
    await phone.get('v2-saathi-naam').fill('Meena Kumari')
    await phone.get('v2-saathi-phone').fill(STRANGER)
    await phone.get('v2-saathi-role-manager').check()
    await phone.get('v2-saathi-bhejo').tap()
    await expect(phone.get('join-primary')).toBeDisabled()
    await phone.get('join-consent').check()
    await phone.get('join-primary').tap()
    // Two failures come before the success: a wrong code, then a 503 for the right one. The last
    // tap types nothing, so the form has to keep the code and the consent through the 503.
    await phone.get('join-code').fill('000000')
    await phone.get('join-primary').tap()
    await expect(phone.page.getByText('Wrong code')).toBeVisible()
    await standIn.call('POST /standin/fail', { path: '/api/admin/users/join-existing', status: 503 })
    await phone.get('join-code').fill(await phone.codeFor(STRANGER))
    await phone.get('join-primary').tap()
    await expect(phone.page.getByText('Could not add right now')).toBeVisible()
    await phone.get('join-primary').tap()
    await expect(phone.page.locator('[data-testid^="v2-team-khol-"]').filter({ hasText: 'Meena' })).toBeVisible()

    const hers = await newPhone()
    await hers.signIn(STRANGER)
    // No shop was ticked for her as a manager, and she sees all seven.
    await expect(hers.page.locator('[data-testid^="v2-hisaab-"]')).toHaveCount(7)
  },
)

road(
  'who is switched off is signed out at once, and who is removed leaves the list',
  async ({ phone, standIn, newPhone }) => {
    const his = await newPhone()
    await his.signIn(SALESMAN)
    await phone.signIn(OWNER)
    await phone.open('/v2/team')
    const { people } = await standIn.call('GET /standin/world')
    // The locator is built from the id once and then asked again after each change, so it follows
    // the card from active to inactive to gone.
    const card = phone.get(`v2-team-khol-${people.find((person: Held) => person.phone === SALESMAN).id}`)
    await card.tap()
    await phone.get('v2-sheet-band').tap()
    await phone.get('v2-sheet-puchho-haan').tap()
    await expect(card).toContainText('Inactive')
    await his.open('/home')
    await his.page.waitForURL('**/v2/login')

    // Switching off leaves the card in the list as Inactive, while removing takes it away. Both
    // pass through the same confirming button.
    await card.tap()
    await phone.get('v2-sheet-hatao').tap()
    await phone.get('v2-sheet-puchho-haan').tap()
    await expect(card).toHaveCount(0)
  },
)

road(
  'who is no longer manager has lost its workspace after the next start, without opening a chat',
  async ({ phone, standIn, newPhone }) => {
    const his = await newPhone()
    await his.signIn(MANAGER)
    // Seen before the change, so that its absence at the end proves something.
    await expect(his.get('v2-tab-1')).toBeVisible()
    await phone.signIn(OWNER)
    await phone.open('/v2/team')
    const { people } = await standIn.call('GET /standin/world')
    await phone.get(`v2-team-khol-${people.find((person: Held) => person.phone === MANAGER).id}`).tap()
    await phone.get('v2-sheet-role-executive').tap()
    await phone.page.getByLabel('Balaji Wines Lake View').check()
    await phone.get('v2-sheet-sahejo').tap()
    await expect(phone.page.getByText('updated')).toBeVisible()
    // A plain reload stands for the next start; no chat is opened that could bring the new role
    // along.
    await his.page.reload()
    await expect(his.get('v2-tab-1')).toHaveCount(0)
  },
)
