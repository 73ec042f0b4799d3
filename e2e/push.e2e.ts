import { drawRegisterPage } from '../backend/media/drawRegisterPage.ts'
import { arrive, INSTALLING, reached, shown, signInReached, tap, toBackground } from './notifications.ts'
import { expect, installedRoad as road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [MANAGER, SALESMAN, COLLEAGUE] = ['9000000003', '9000000006', '9000000007'] as const

interface Held {
  chat: { id: string; profile: string }[]
}
const held = (standIn: StandIn): Promise<Held> => standIn.call('GET /standin/world')
/**
 * Takes the first group with the sales profile. If there is none, reading its id throws.
 */
const salesGroup = async (standIn: StandIn) => (await held(standIn)).chat.find(({ profile }) => profile === 'sales')!.id

road('who asks for notifications gets them, in his language; who refuses is told so', async ({ phone, standIn }) => {
  const openSheet = async () => {
    await phone.get('v2-setting-kholo').tap()
    await phone.get('v2-setting-notifications').tap()
  }
  const status = phone.get('push-readiness-status')
  await phone.signIn(SALESMAN)
  await openSheet()
  await expect(status).toHaveText(/^Allow notifications/)
  await phone.get('push-enable').tap()
  // The first tap is refused because the permission hasn't been given yet. After it is allowed,
  // the same button in the still open sheet has to succeed.
  await expect(status).toHaveText(/^Notifications are blocked/)
  await phone.allow('notifications')
  await phone.get('push-enable').tap()
  await expect(status).toHaveText('Notifications are enabled and this device is registered.', INSTALLING)
  expect(await reached(standIn)).toEqual([SALESMAN])
})

road(
  'a tap on a notification leads to its place, with the app in the background or closed',
  async ({ phone, standIn }) => {
    await signInReached(phone, standIn, SALESMAN)
    await toBackground(phone)
    const push = (title: string, data: object) => standIn.call('POST /standin/push', { phone: SALESMAN, title, data })
    // These two go out together, so their order is open, and the check below asks for both without
    // an order. Neither has a body, hence the bare colon and space at the end.
    await Promise.all([push('Cash', { type: 'cash_request' }), push('Stock', { type: 'low_stock' })])
    await push('Cash', { type: 'cash_request' })
    await expect.poll(() => shown(phone)).toEqual(expect.arrayContaining(['Cash: ', 'Stock: ']))
    await tap(phone, 'Cash')
    await expect(phone.page).toHaveURL('/finance/requests')
    // Two pushes called Cash were sent, but one tap must leave Stock alone: no second Cash may
    // stay behind.
    expect(await shown(phone)).toEqual(['Stock: '])

    const group_id = await salesGroup(standIn)
    // With a plain image in the tab, no page of the app is running when the notification comes and
    // is tapped.
    await phone.open('/icon-192.png')
    await arrive(phone, { notification: { title: 'Vikram Rao' }, data: { type: 'chat_message', group_id } })
    await expect.poll(() => shown(phone)).toContain('Vikram Rao: ')
    await tap(phone, 'Vikram Rao')
    await phone.open()
    await expect(phone.page.getByRole('dialog').getByRole('heading', { name: 'Balaji Wines Main Road' })).toBeVisible()
  },
)

road(
  'a message to the open group needs no notification, one to another group gives one',
  async ({ phone, standIn }) => {
    await signInReached(phone, standIn, SALESMAN)
    const other = phone.page.locator('[data-testid^="v2-group-"]')
    // The row carries its group's id behind the prefix: v2-group-abc gives abc. The locator has to
    // match a single row, since reading an attribute from several throws.
    const otherId = (await other.getAttribute('data-testid'))!.slice('v2-group-'.length)
    const id = await salesGroup(standIn)
    const write = (group_id: string, body: string) =>
      standIn.call('POST /standin/message', { group_id, from: MANAGER, body })
    await phone.open(`/home?group=${id}`)
    await expect(phone.page.getByRole('dialog').getByText('ठीक है, कल 20 पेटी और आएगी')).toBeVisible()
    await write(id, 'Cash is on its way')
    await expect(phone.page.getByRole('dialog').getByText('Cash is on its way')).toBeVisible()
    await write(otherId, 'Call me')
    // The message to the open group has already appeared by now. As the list is compared whole, a
    // notification for it would make this fail.
    await expect.poll(() => shown(phone)).toEqual(['Vikram Rao: Call me'])
    await phone.page.goBack()
    await expect(other).toContainText('Call me')
  },
)

road('a change of the configuration is there at once, without a word', async ({ phone, standIn }) => {
  await signInReached(phone, standIn, SALESMAN)
  // The page isn't reloaded between the two changes, so both must reach it while it runs.
  await standIn.call('POST /standin/config', { app: { maintenance_mode: true, maintenance_message: 'Back at six' } })
  await expect(phone.page.getByText('Back at six')).toBeVisible()
  await standIn.call('POST /standin/config', { app: { maintenance_mode: false } })
  await expect(phone.page.getByText('Back at six')).toBeHidden()
  // Looked at last, when both changes have shown their effect, so that one empty list speaks for
  // both.
  expect(await shown(phone)).toEqual([])
})

road(
  'a session that the server ends leaves nothing behind, and nothing for the next one',
  async ({ phone, standIn }) => {
    await signInReached(phone, standIn, SALESMAN)
    await toBackground(phone)
    const push = (to: string, title: string) => standIn.call('POST /standin/push', { phone: to, title, data: {} })
    await push(SALESMAN, 'Cash')
    await expect.poll(() => shown(phone)).toEqual(['Cash: '])
    await standIn.call('POST /standin/sessions/end', { phone: SALESMAN })
    await phone.open('/home')
    await expect(phone.get('v2-bhasha-hi')).toBeVisible()
    // The notification that came before the end of the session has to go as well, not just the
    // screens.
    await expect.poll(() => shown(phone)).toEqual([])
    // Sent while nobody is signed in on this phone. If it were kept or delivered late, Stock would
    // stand beside Bank in the last list.
    await push(SALESMAN, 'Stock')
    await signInReached(phone, standIn, COLLEAGUE)
    await push(COLLEAGUE, 'Bank')
    await expect.poll(() => shown(phone)).toEqual(['Bank: '])
  },
)

road('who has signed out without a network is not read along, also not by the next one', async ({ phone, standIn }) => {
  await signInReached(phone, standIn, SALESMAN)
  // Resolves once a service worker is active, which has to happen before the network goes. The
  // void drops the registration, as the result of evaluate has to be serialised.
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.offline()
  await phone.signOut()
  await expect(phone.get('v2-bhasha-hi')).toBeVisible()
  await phone.offline(false)
  // The body names the receiver, so the list tells whose push was shown. The salesman is sent one
  // before the colleague signs in and one after, and neither may appear.
  const push = (to: string) =>
    standIn.call('POST /standin/push', { phone: to, title: 'Cash', body: `for ${to}`, data: {} })
  await push(SALESMAN)
  await signInReached(phone, standIn, COLLEAGUE)
  await push(SALESMAN)
  await push(COLLEAGUE)
  await expect.poll(() => shown(phone)).toEqual([`Cash: for ${COLLEAGUE}`])
})

road(
  'photos on their way into a chat are there again when a notification for it was tapped, also beside the list',
  async ({ phone, standIn }) => {
    await signInReached(phone, standIn, SALESMAN)
    await toBackground(phone)
    const row = phone.page.locator('[data-testid^="v2-group-"]')
    const ownId = (await row.getAttribute('data-testid'))!.slice('v2-group-'.length)
    const buffer = Buffer.from(await drawRegisterPage('A page', { longSide: 1000 }).bytes())
    const attach = async () => {
      await phone.get('v2-photo').tap()
      const chooser = phone.page.waitForEvent('filechooser')
      await phone.get('v2-srot-gallery').tap()
      await (await chooser).setFiles({ name: 'page.jpg', mimeType: 'image/jpeg', buffer })
    }
    // Three rounds: the sales group on a narrow and on a wide screen, then the other group on the
    // wide one, where the caption is another field.
    for (const [width, group_id, caption] of [
      [390, await salesGroup(standIn), 'tray-caption'],
      [1280, await salesGroup(standIn), 'tray-caption'],
      [1280, ownId, 'preview-caption'],
    ] as const) {
      await phone.page.setViewportSize({ width, height: 800 })
      await phone.open(`/home?group=${group_id}`)
      // On the wide screen the tray begins with what the narrow one has left.
      if (width === 390 || group_id === ownId) await attach()
      // The same text serves as caption and as title, and differs in each round, such as
      // tray-caption 390 and tray-caption 1280. What an earlier round left can't pass for this
      // one.
      const [title, data] = [`${caption} ${width}`, { type: 'chat_message', group_id }]
      await phone.get(caption).fill(title)
      // The text has to be kept before the tap, because the screen that holds it is replaced then.
      await phone.remembers(title)
      await standIn.call('POST /standin/push', { phone: SALESMAN, title, data })
      await expect.poll(() => shown(phone)).toContain(`${title}: `)
      // A handle stays with this one element, while a locator would find its successor. Waiting
      // until the old field is gone matters: it still holds the text, so the last check could
      // otherwise pass on it without anything having been restored.
      const before = await phone.get(caption).elementHandle()
      await tap(phone, title)
      await expect.poll(() => before!.isVisible()).toBe(false)
      await expect(phone.get(caption)).toHaveValue(title)
    }
  },
)
