import { addDays, businessToday } from '#core/time/businessDay.ts'
import { drawBankSlip } from '../../backend/media/scenes.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const
const GALLERY = '/gallery.html?phone#Settings.older'

/**
 * Ends inside the hub, with its entries ready to tap.
 */
async function openSettings(phone: Phone, number: string) {
  await phone.signIn(number)
  await phone.open(GALLERY)
  await phone.get('settings-hub').tap()
  await phone.get('settings').waitFor()
}

road('a profile is saved when the server says so, and a greeting goes with its person', async ({ phone, standIn }) => {
  const { page } = phone
  await openSettings(phone, MANAGER)
  await phone.get('hub-profile').tap()
  await phone.get('profile-edit').tap()
  await phone.get('profile-last').fill('Sharma')
  // The first save is refused: the error shows and the typed name stays in the field. The second
  // save sends it without typing it again.
  await standIn.call('POST /standin/fail', { path: '/api/auth/profile', status: 404 })
  await phone.get('profile-save').tap()
  await expect(phone.get('profile-error')).toBeVisible()
  await expect(phone.get('profile-last')).toHaveValue('Sharma')
  await phone.get('profile-save').tap()
  await page.getByText('Profile updated successfully').waitFor()
  await phone.get('profile-edit').tap()
  await phone.get('profile-tagline').tap()
  await phone.get('tagline-2').tap()
  await expect(phone.get('profile-tagline')).toContainText('जय माता दी')
  const chosen = async () =>
    (await standIn.call('GET /standin/world')).people.find((one: { phone: string }) => one.phone === MANAGER).tagLine
  // The screen shows the choice at once, while the server may learn of it a little later, so the
  // world is read repeatedly until it agrees.
  await expect.poll(chosen).toBe('जय माता दी')

  await phone.open()
  await phone.open('/gallery.html?phone#RoleHomes.older')
  await phone.get('role-home').tap()
  await expect(page.getByText('जय माता दी')).toBeVisible()
  await phone.open()
  // The same phone serves another person and then the first one again. A greeting stored for the
  // phone and not for the person would show up under the wrong name here.
  await phone.signOut()
  await phone.signInByHand(SALESMAN)
  await phone.open(GALLERY)
  await phone.get('settings-profile').tap()
  await expect(phone.get('profile-Tag Line')).toContainText('ॐ नमः शिवाय')
  await phone.open()
  await phone.signOut()
  await phone.signInByHand(MANAGER)
  await phone.open(GALLERY)
  await phone.get('settings-profile').tap()
  await expect(phone.get('profile-Tag Line')).toContainText('जय माता दी')
  // The last name comes from the save above, so it has outlived signing out.
  await expect(phone.get('profile-name')).toHaveText('Mr Vikram Sharma')
})

road('whoever has lost a phone ends its session and stays in himself', async ({ phone }) => {
  await openSettings(phone, OWNER)
  await phone.get('hub-linkedDevices').tap()
  await expect(phone.get('device-this')).toContainText('Current')
  await expect(phone.get('device-dev_tablet')).toContainText('1h ago')
  await phone.get('devices-end-all').tap()
  await phone.get('devices-end-yes').tap()
  await phone.page.getByText('All other devices have been logged out').waitFor()
  await expect(phone.get('device-dev_tablet')).toHaveCount(0)
  await phone.page.goBack()
  await phone.get('hub-security').tap()
  await phone.get('security-devices').tap()
  // The security page must agree with the list just emptied: one session is left, this one, and
  // with no others the button to end them is gone.
  await phone.page.getByText('Active Sessions (1/10)').waitFor()
  await expect(phone.get('devices-end-all')).toHaveCount(0)
})

road('what one writes to the support gets there once, and its answer comes by itself', async ({ phone, standIn }) => {
  const { page } = phone
  await openSettings(phone, SALESMAN)
  await phone.get('hub-help').tap()
  // The method is named because the same address also takes new tickets, which are to fail
  // separately further down.
  await standIn.call('POST /standin/fail', { path: '/api/support/tickets', method: 'GET', status: 400 })
  await phone.get('help-tickets').tap()
  await phone.get('tickets-again').tap()
  await expect(phone.get('ticket')).toHaveCount(2)
  await phone.get('ticket-new').tap()
  await phone.get('ticket-subject').fill('A page')
  await phone.get('ticket-attach').tap()
  // The upload fails once, and the photo is sent again without being chosen a second time.
  await standIn.call('POST /standin/fail', { path: '/api/support/uploads', status: 400 })
  const gallery = page.waitForEvent('filechooser')
  await phone.get('support-attach-photo').tap()
  const buffer = Buffer.from(await drawBankSlip('45000', 900).bytes())
  await (await gallery).setFiles({ name: 'page.jpg', mimeType: 'image/jpeg', buffer })
  await phone.get('file-again').tap()
  await expect(phone.get('support-photo')).toBeVisible()
  // The answer is lost after the ticket was sent. The thread must open all the same, and the world
  // must hold a single ticket of this subject.
  await standIn.call('POST /standin/fail', { path: '/api/support/tickets', method: 'POST', cut: true })
  await phone.get('ticket-send').tap()
  await expect(phone.get('thread-line')).toHaveCount(1)
  const { support_tickets: held } = await standIn.call('GET /standin/world')
  const ours = held.filter(({ subject }: { subject: string }) => subject === 'A page')
  expect(ours).toHaveLength(1)

  // An unfinished text stands in the field while the agent answers. The answer must appear without
  // a tap and leave that text alone.
  await phone.get('support-text').fill('Half a')
  await standIn.call('POST /standin/agent', { do: 'ticket', ticket_id: ours[0].id, body: 'We look into it' })
  await expect(phone.get('thread-line')).toHaveText([/Suresh/, /We look into it/])
  await expect(phone.get('support-text')).toHaveValue('Half a')
})

road('a call-back for a day without an hour, and the log of whoever is signed in', async ({ phone, standIn }) => {
  const { page } = phone
  await openSettings(phone, MANAGER)
  await phone.get('hub-help').tap()
  await phone.get('help-callback').tap()
  await phone.get('callback-time').tap()
  // The day is picked and the question for the hour is cancelled, which leaves 10:00 AM.
  await phone.pickDay(addDays(businessToday(), 1))
  await phone.get('sheet-cancel').tap()
  await expect(phone.get('callback-time')).toContainText('10:00 AM')
  await phone.get('callback-send').tap()
  await expect(phone.get('callback-sent')).toContainText('10:00 AM')
  await expect(phone.get('callback-recent')).toContainText('Billing')
  // Stored in UTC: 10:00 in the morning less 5 hours 30 minutes is 04:30.
  expect((await standIn.call('GET /standin/world')).support_callbacks.at(-1).preferred_time).toMatch(/T04:30:00.000Z$/)

  await page.reload()
  await phone.get('settings-lines').tap()
  await phone.get('settings-hub').tap()
  await phone.get('hub-debugLogs').tap()
  await phone.get('logs-search').fill('shops')
  // Given a list, toContainText looks for one matching line among however many there are.
  await expect(phone.get('log')).toContainText(['ApiClient'])
  await phone.get('logs-clear').tap()
  await phone.get('logs-clear-yes').tap()
  // The old search word would hide the one line that remains, which tells of the clearing itself.
  await phone.get('logs-search').fill('')
  await expect(phone.get('log')).toHaveText([/System.*Logs cleared/])
  await page.goBack()
  await phone.get('hub-loggingDashboard').tap()
  await phone.get('tab-network').tap()
  await expect(phone.get('call').first()).toContainText('ms')
  await phone.get('call').first().tap()
  await page.getByText('Response Body').waitFor()
})
