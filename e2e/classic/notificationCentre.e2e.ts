import { signInReached } from '../notifications.ts'
import type { Phone } from '../Phone.ts'
import { expect, patient, installedRoad as road } from '../road.ts'

const [OWNER, SALESMAN] = ['9000000001', '9000000006'] as const
const API = '/api/notifications'
const GALLERY = '/gallery.html?phone#Notifications.older'

/** From the middle of a row to one side, where the finger rests: after a throw the browser ignores the next tap. */
async function pull({ page }: Phone, row: ReturnType<Phone['get']>, by: number) {
  // Playwright's own touchscreen can only tap, so the drag goes through the DevTools protocol,
  // which ties this helper to Chromium.
  const browser = await page.context().newCDPSession(page)
  const { x, y, width, height } = (await row.boundingBox())!
  // The distance counts from the middle of the row. Without one the list of points is empty, as
  // the protocol demands for touchEnd.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', moved?: number) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: moved === undefined ? [] : [{ x: x + width / 2 + moved, y: y + height / 2 }],
    })
  await touch('touchStart', 0)
  // A pull by -68 passes -13.6, -27.2 and -47.6 before it gets to -68, so the page sees a drag and
  // not a jump.
  for (const share of [0.2, 0.4, 0.7, 1]) await touch('touchMove', by * share)
  await page.waitForTimeout(200)
  await touch('touchEnd')
}

road('what the server announces is listed, read, deleted and followed', async ({ phone, newPhone, standIn }) => {
  const { page } = phone
  await signInReached(phone, standIn, OWNER)
  await phone.open(GALLERY)
  const bell = phone.get('notification-bell')
  await expect(bell).toHaveText('99+')
  await bell.tap()
  const list = phone.get('notifications-list')
  await expect(list.getByRole('heading').first()).toHaveText('Today')

  await list.getByText('6 bottles are nearly gone').first().tap()
  const details = phone.get('notification-details')
  await expect(details).toContainText('River Gold')
  await expect(details).toContainText('180ml')
  await expect(phone.get('notification-follow')).toHaveText('Inventory kholo')
  await page.goBack()
  await list.getByText('Deposit rejected', { exact: true }).first().tap()
  await expect(phone.get('notification-message')).toHaveText('Deposit rejected - slip not readable')
  await expect(phone.get('notification-follow')).toHaveText('View Details')
  await page.goBack()
  // After two notices were opened the 99+ has become a plain 99. From here on it is 98 once the
  // sale is marked as read, unchanged by deleting that read row, and 99 again with the new notice.
  await expect(phone.get('notifications-count')).toHaveText('99')

  const row = list.locator('[data-testid^="notification-"]').filter({ hasText: 'Sale from Main Road' }).first()
  // Counted before the first pull, so that length - 1 at the end means one deletion from both
  // pulls to the left: the refused one must not have removed anything.
  const { length } = (await standIn.call('GET /standin/world')).notifications
  await standIn.call('POST /standin/fail', { path: `${API}/`, method: 'DELETE' })
  await pull(phone, row, -68)
  await page.getByText('Failed to delete notification').waitFor()
  // The server refused, so the row has to be there again and can be pulled once more.
  await expect(row).toBeVisible()
  await pull(phone, row, 68)
  await expect(phone.get('notifications-count')).toHaveText('98')
  await pull(phone, row, -68)
  await expect.poll(async () => (await standIn.call('GET /standin/world')).notifications.length).toBe(length - 1)

  await standIn.call('POST /standin/notification', { phone: OWNER, type: 'general', title: 'Just announced' })
  // Nothing is tapped or reloaded after the announcement: the open list has to take it up by
  // itself.
  await expect(list.getByText('Just announced')).toBeVisible()
  await phone.get('notifications-theft').tap()
  await expect(list.getByText('Unusual shortage').first()).toBeVisible()
  await expect(list.getByText('Just announced')).toHaveCount(0)
  await phone.get('notifications-all').tap()
  await expect(list.getByText('Just announced')).toBeVisible()

  await standIn.call('POST /standin/fail', { path: `${API}/mark-all-read` })
  await phone.get('notifications-read-all').tap()
  await page.getByText('Failed to mark all as read').waitFor()
  // A refused request must not leave the notices looking read: the counter is back at its old
  // number, and the button is still there for the next try.
  await expect(phone.get('notifications-count')).toHaveText('99')
  await phone.get('notifications-read-all').tap()
  await page.getByText('All notifications marked as read').waitFor()
  await expect(phone.get('notifications-read-all')).toHaveCount(0)

  await phone.offline()
  await phone.get('notifications-audit').tap()
  // This filter was not opened before, so without a network there is nothing to show. The full
  // list was loaded earlier and still appears.
  await expect(page.getByText('Something went wrong')).toBeVisible()
  await phone.get('notifications-all').tap()
  await expect(list.getByText('Just announced')).toBeVisible()
  await phone.offline(false)
  await phone.get('notifications-audit').tap()
  await expect(list.getByText('A paper is missing').first()).toBeVisible()
  await page.goBack()
  await expect(bell).toHaveText('')

  const other = await newPhone()
  await other.signIn(SALESMAN)
  await other.open(GALLERY)
  // Another user's counter is his own: the owner has just marked everything as read, and these
  // five are untouched.
  await expect(other.get('notification-bell')).toHaveText('5')
  await expect(other.get('approval-badge')).toHaveCount(0)
  await expect(phone.get('approval-badge')).toBeVisible()
})

road('preferences are saved whole, and never in place of some that could not be read', async ({ phone, standIn }) => {
  const { page } = phone
  const kept = async () => (await standIn.call('GET /standin/world')).notification_preferences
  await phone.signIn(OWNER)
  const [before] = await kept()
  // Four failures in a row, so that the page ends up with the error. tapUntil below goes on
  // pressing until the channels are drawn.
  await standIn.call('POST /standin/fail', { path: `${API}/preferences`, status: 503, times: 4 })
  await phone.open(GALLERY)
  await phone.get('notifications-preferences').tap()
  await page.getByText('Something went wrong').waitFor()
  // No switch may appear before the stored preferences are known, or a save could replace them
  // with values that nobody chose.
  await expect(page.getByRole('switch')).toHaveCount(0)
  expect(await kept()).toEqual([before])
  await phone.tapUntil(phone.get('preferences-again'), phone.get('channel-whatsapp'))

  await phone.get('category-audit').tap()
  await phone.get('category-email').tap()
  await page.goBack()
  await phone.get('reminder-daily_sales-time').tap()
  await phone.get('sheet-time').fill('20:15')
  await phone.get('sheet-done').tap()
  await phone.get('reminder-daily_sales-days').tap()
  await phone.get('days-weekends').tap()
  // Monday is added to the two weekend days and doesn't replace them, hence the three names below.
  await phone.get('day-mon').tap()
  await phone.get('sheet-done').tap()
  await expect(phone.get('reminder-daily_sales-days')).toContainText('Sat, Sun, Mon')
  await phone.get('quiet-hours').tap()
  await phone.get('quiet-from').tap()
  await phone.get('sheet-time').fill('23:00')
  await phone.get('sheet-done').tap()

  // The save is reported as failed, so the changes must go on counting as unsaved: that is why
  // leaving the page asks whether to save them.
  await phone.loseAnswer(`**${API}/preferences`)
  await phone.get('preferences-save').tap()
  await page.getByText('Failed to save preferences to server').waitFor()
  await phone.get('save-ok').tap()
  await expect(async () => {
    await page.goBack()
    await phone.get('leave-save').waitFor({ timeout: patient(3000) })
  }).toPass()
  await phone.get('leave-save').tap()
  await expect(phone.get('notification-preferences')).toHaveCount(0)
  const [after, ...others] = await kept()
  // The save was sent a second time, and there must still be one record, not two.
  expect(others).toEqual([])
  // The channels that nobody touched have to survive, with email on. The end of the quiet hours
  // was never picked and is stored as null, although a start is set.
  expect(after).toMatchObject({
    channels: { ...before.channels, email: true },
    digest_mode: true,
    digest_frequency: 'weekly',
    quiet_hours_enabled: true,
    quiet_hours_start: '23:00',
    quiet_hours_end: null,
  })
  await page.reload()
  await phone.get('notifications-preferences').tap()
  // Read again after the reload: 20:15 was typed, and 8:15 PM is how it is shown.
  await expect(phone.get('reminder-daily_sales-time')).toContainText('8:15 PM')
})
