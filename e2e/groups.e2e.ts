/*
 * Takes groups through their life on several phones: founding, renaming, picture, muting, and
 * access for one more person. The roads start from the list, where a group is found by its title,
 * and go on to its details. Second phones show whether a change arrived for others or clashes with
 * theirs. Interruptions such as going back, a reload, a failed call or a killed browser come
 * between entry and check, to show what is kept.
 */
import { drawRegisterPage } from '../backend/media/drawRegisterPage.ts'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'

const [OWNER, MANAGER, ASSISTANT] = ['9000000001', '9000000003', '9000000004'] as const
const ORDERS = 'All shops · Orders'

/**
 * The title must match in full, so a group called Diwali is not mistaken for one called Diwali
 * 2026.
 */
const row = (phone: Phone, title: string) =>
  phone.page.locator('[data-testid^="v2-group-"]').filter({ has: phone.page.getByText(title, { exact: true }) })

/**
 * Starts from the list and ends in the details. The mute switch serves as the sign that they are
 * drawn.
 */
async function openDetails(phone: Phone, title: string): Promise<void> {
  await row(phone, title).first().tap()
  await phone.get('chat-header-title').tap()
  await expect(phone.get('v2-group-details-mute')).toBeVisible()
}

road(
  'a new group opens at once, and is on its members’ phones too; its name can be changed',
  async ({ phone, newPhone, standIn }) => {
    const person = (name: string) => phone.page.getByRole('checkbox', { name })
    const begin = async () => {
      await phone.get('v2-new-chat').tap()
      await phone.get('v2-new-group').tap()
    }
    await phone.signIn(OWNER)
    await begin()
    // Whoever goes back wants none of it.
    await phone.get('v2-private-name').fill('Holi')
    // The draft must have been stored before going back. Otherwise the empty field afterwards
    // might only mean that there had been no time to store it.
    await phone.remembers('Holi')
    await phone.page.goBack()
    await begin()
    await expect(phone.get('v2-private-name')).toHaveValue('')
    await expect(phone.get('group-save')).toBeDisabled()
    await phone.get('v2-private-name').fill('Diwali')
    await person('Vikram Rao').check()
    await person('Deepa Nair').check()
    await expect(phone.page.getByText('Suresh Yadav')).toHaveCount(0)
    await phone.remembers('Diwali')
    // Unlike going back, a reload is not a decision against the group, so name and chosen members
    // must return.
    await phone.page.reload()
    await begin()
    await expect(phone.get('v2-private-name')).toHaveValue('Diwali')
    await expect(person('Deepa Nair')).toBeChecked()
    await phone.get('group-save').tap()
    await expect(phone.get('chat-header-title')).toContainText('Diwali')
    const his = await newPhone()
    await his.signIn(MANAGER)
    await expect(row(his, 'Diwali')).toBeVisible()

    await phone.get('chat-header-title').tap()
    await phone.get('v2-group-details-edit').tap()
    await person('Sunita Agarwal').check()
    await phone.get('v2-private-name').fill('Diwali 2026')
    // The failure strikes one attempt. The form must keep the new name and the added member, since
    // the second tap sends them without any new entry.
    await standIn.call('POST /standin/fail', { path: '/api/chat/groups/', method: 'POST', status: 503 })
    await phone.get('group-save').tap()
    await expect(phone.get('group-error')).toBeVisible()
    await expect(phone.get('v2-private-name')).toHaveValue('Diwali 2026')
    await expect(person('Sunita Agarwal')).toBeChecked()
    await phone.get('group-save').tap()
    // Four are the owner, the two members chosen at the start and the one added just now.
    await expect(phone.get('v2-group-details-sub')).toHaveText('4 members')
    await expect(phone.page.getByRole('heading', { name: 'Diwali 2026' })).toBeVisible()
    await phone.page.goBack()
    await expect(phone.get('chat-header-sub')).toHaveText('You, Sunita Agarwal, Vikram Rao, Deepa Nair')
    await phone.get('chat-header-title').tap()

    const { people } = await standIn.call('GET /standin/world')
    const admin = people.find((one: { phone: string }) => one.phone === '9000000002')
    // Opens the private chat with that member from within the group. last() is needed because the
    // group's own header may still be in the page beneath it.
    await phone.get(`v2-group-member-message-${admin.id}`).tap()
    await expect(phone.get('chat-header-title').last()).toContainText('Sunita Agarwal')
  },
)

road(
  'a group keeps its own picture and stays silent; a second change of the picture is told',
  async ({ phone, newPhone }) => {
    const photo = Buffer.from(await drawRegisterPage('A group', { longSide: 4000 }).bytes())
    const choosePicture = async (on: Phone) => {
      await on.get('v2-group-picture').tap()
      // The listener is set up before the tap and awaited after it. Set up later, it could miss
      // the file chooser and wait in vain.
      const gallery = on.page.waitForEvent('filechooser')
      await on.get('v2-picture-change').tap()
      await (await gallery).setFiles({ name: 'shop.jpg', mimeType: 'image/jpeg', buffer: photo })
    }
    await phone.signIn(OWNER)
    await openDetails(phone, ORDERS)
    await phone.get('v2-group-details-mute').check()
    await choosePicture(phone)
    await expect(phone.page.getByText('Group photo updated for everyone')).toBeVisible()
    // With the browser gone nothing is left in the page's memory, so the picture and the mute must
    // come from what was stored or from the server.
    await phone.killBrowser()
    await phone.open()
    await expect(row(phone, ORDERS).locator('img')).toBeVisible()
    await openDetails(phone, ORDERS)
    await expect(phone.get('v2-group-details-mute')).toBeChecked()

    const other = await newPhone()
    await other.signIn(MANAGER)
    await openDetails(other, ORDERS)
    await choosePicture(other)
    await expect(other.page.getByText('Group photo updated for everyone')).toBeVisible()
    // The first phone has had the details open since before the manager's change. Its own choice
    // comes after that change is confirmed, so it builds on a picture that is no longer the
    // current one and must be told so.
    await choosePicture(phone)
    await expect(phone.page.getByText('Someone else just changed the group photo')).toBeVisible()
  },
)

road('an assistant manager gets access once, for a reason, over a broken line', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  await openDetails(phone, ORDERS)
  await phone.get('v2-group-access').tap()
  const { people } = await standIn.call('GET /standin/world')
  const { id } = people.find((person: { phone: string }) => person.phone === ASSISTANT)
  await phone.get(`group-access-${id}`).tap()
  // Confirming without a reason must not lock the form: the field still has to accept one.
  await phone.get('group-access-confirm').tap()
  await expect(phone.get('group-access-reason')).toBeEnabled()
  await phone.get('group-access-reason').fill('Covers for Vikram')
  const change = '**/operational-roster/add'
  // fetch carries the call to the server, then abort tells the page that it failed. The change may
  // thus be made while the page cannot know it, which is the case where a careless repeat would
  // make it twice.
  await phone.page.route(change, async (request) => {
    await request.fetch()
    await request.abort()
  })
  await phone.get('group-access-confirm').tap()
  await expect(phone.page.getByText('Could not confirm this change')).toBeVisible()
  // The reason is locked while the outcome is open, so the repeat says the same as the first
  // attempt. The world must then hold one change for the two confirmations.
  await expect(phone.get('group-access-reason')).toBeDisabled()
  await phone.page.unroute(change)
  await phone.get('group-access-confirm').tap()
  await expect(phone.page.getByText('Has group access')).toBeVisible()
  expect((await standIn.call('GET /standin/world')).roster_changes).toHaveLength(1)

  // Who signs out in another window leaves nobody's group on this one.
  await phone.signOutElsewhere()
  // The login page is awaited first, so that the check after it looks at the screen that took the
  // group's place.
  await phone.page.waitForURL('**/v2/login')
  await expect(phone.page.getByText('Has group access')).toHaveCount(0)
})
