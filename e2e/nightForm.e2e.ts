import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const MANAGER = '9000000003'
const ITEM = { path: '/api/sales/day-close/item', method: 'POST' }

/** Yesterday's night of the first shop. */
async function openNight(phone: Phone) {
  await phone.open('/gallery.html?phone#NightForm')
  await phone.get('night-1').tap()
}

/**
 * One entry is not counted, so a list of two nights means one version written here.
 */
const versions = async (standIn: StandIn) => (await standIn.call('GET /standin/world')).nights.length - 1

road('a night is written down once, whatever becomes of the answers', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await openNight(phone)
  const [status, submit, yes] = [phone.get('night-status'), phone.get('night-submit'), phone.get('night-confirm')]
  await expect(status).toHaveText('Ready for actual entries. Nothing submitted.')
  await phone.screenshot('night-1')
  await phone.get('night-note-2000').fill('3')
  await phone.get('night-note-500').fill('12')
  await phone.get('night-upi-label-0').fill('2026')
  await phone.get('night-expenses-label-0').fill('Chai')
  await phone.get('night-expenses-amount-0').fill('120.50')
  // The cash has not been marked as counted and an amount is missing, so the form must refuse
  // before it asks for confirmation.
  await submit.tap()
  await expect(status).toContainText('Check whole note counts')
  await phone.screenshot('night-2')
  // '10,5' must be marked as invalid, while '₹ 1,250' further down, with sign, space and
  // separator, is accepted.
  await phone.get('night-upi-amount-0').fill('10,5')
  await phone.get('night-cash-counted').tap()
  await submit.tap()
  await expect(phone.get('night-upi-amount-0')).toHaveAttribute('aria-invalid', 'true')
  await phone.get('night-upi-amount-0').fill('₹ 1,250')

  // Without a network the form can say plainly that nothing was saved, so the same entries may be
  // submitted again.
  await phone.offline()
  await submit.tap()
  await phone.screenshot('night-3')
  await yes.tap()
  await expect(phone.page.getByText('Not saved. Check your network and try again.')).toBeVisible()
  await phone.screenshot('night-4')
  await phone.offline(false)
  // Here the connection is cut, and the form cannot know the outcome. Recovering finds the form
  // received, and the single version proves that no second one was made.
  await standIn.call('POST /standin/fail', { ...ITEM, cut: true })
  await submit.tap()
  await yes.tap()
  await expect(status).toContainText('outcome is unknown')
  await phone.screenshot('night-5')
  await phone.get('night-recover').tap()
  await expect(status).toContainText('Night form received')
  await phone.screenshot('night-6')
  expect(await versions(standIn)).toBe(1)

  await phone.get('night-edit').tap()
  await phone.get('night-note-500').fill('14')
  await phone.get('night-cash-counted').tap()
  // After a 422 the entries stay open to change: 14 can still become 13.
  await standIn.call('POST /standin/fail', { ...ITEM, status: 422 })
  await submit.tap()
  await yes.tap()
  await expect(status).toContainText('needs further review')
  await phone.get('night-note-500').fill('13')
  // After a 504 recovering finds nothing saved. The entries are then locked, so that what is sent
  // again is what was sent before.
  await standIn.call('POST /standin/fail', { ...ITEM, status: 504 })
  await submit.tap()
  await yes.tap()
  await phone.get('night-recover').tap()
  await expect(status).toHaveText('Ready for actual entries. Nothing submitted.')
  await expect(phone.get('night-note-500')).toBeDisabled()
  await phone.screenshot('night-7')
  // What the phone has not stored yet would be lost with the browser, so the value is looked for
  // first.
  await phone.remembers('"500":"13"')
  await phone.killBrowser()
  await openNight(phone)
  await expect(phone.get('night-note-500')).toHaveValue('13')
  // The locators made at the start belong to the page that was killed, so the elements are looked
  // up anew.
  await phone.get('night-submit').tap()
  await phone.get('night-confirm').tap()
  await expect(phone.get('night-status')).toContainText('Night form received')
  // The first form and one correction: neither the 422 nor the 504 left a version behind.
  expect(await versions(standIn)).toBe(2)
})
