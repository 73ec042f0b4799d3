import type { Phone } from './Phone.ts'
import { expect, patient, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const ACCOUNTS = '/api/finance/bank-accounts'

/**
 * Signs in and goes through the settings to the list of accounts. It doesn't wait for the list, so
 * the caller's next expectation has to.
 */
async function openBanks(phone: Phone, who: string): Promise<void> {
  await phone.signIn(who)
  await phone.get('v2-setting-kholo').tap()
  await phone.get('v2-setting-bank').tap()
}

/**
 * Counts entries by amount alone, over all accounts and whether money came in or went out. An
 * amount checked with it must therefore be one that no other entry has, or a count of 1 proves
 * nothing.
 */
const booked = async (standIn: StandIn, amount: number): Promise<number> =>
  (await standIn.call('GET /standin/world')).bank_entries.filter((one: { amount: number }) => one.amount === amount)
    .length

road('money in and out of an account is booked once, whatever becomes of the answer', async ({ phone, standIn }) => {
  await openBanks(phone, '9000000001')
  await expect(phone.get('v2-bank-kul')).toContainText('₹2,26,506.50')
  await expect(phone.get('v2-bank-band')).toContainText('in closed accounts')
  // The total and the band share this prefix with the account cards, so the tag is asked for too,
  // and the button that adds an account is left out by name. Ids beginning with "v2-bankd-" don't
  // match because of the last hyphen.
  const cards = phone.page.locator('[data-testid^="v2-bank-"]:is(button):not([data-testid="v2-bank-jodo"])')
  await expect(cards).toHaveCount(4)
  // The first two cards alone make up the total: 2,26,741 − 234.50 = 2,26,506.50. So an overdrawn
  // account lowers it, and the closed one at the end adds nothing.
  await expect(cards.nth(1)).toContainText('−₹234.50')
  await expect(cards.last()).toContainText('Closed')
  await phone.screenshot('bank-1')
  await cards.first().tap()
  await expect(phone.get('v2-bankd-baaki')).toContainText('₹2,26,741')
  await expect(phone.get('v2-bankd-mahina')).toBeVisible()
  await phone.screenshot('bank-2')
  await phone.page.locator('[data-testid^="v2-bankd-entry-"]').last().scrollIntoViewIfNeeded()
  await phone.screenshot('bank-3')

  // Locators look for their element anew at each use, so these can be made before a form is open
  // and serve all the forms that follow.
  const [amount, save, trouble] = [
    phone.get('v2-bankd-rakam'),
    phone.get('v2-bankd-likho'),
    phone.get('v2-bankd-galti'),
  ]
  const fail = (how: object) => standIn.call('POST /standin/fail', { path: ACCOUNTS, ...how })
  const begin = async (type: string) => {
    // The form before may still be leaving.
    await expect(amount).toHaveCount(0)
    await phone.get(`v2-bankd-${type}`).tap()
  }
  await begin('withdrawal')
  await save.tap()
  await expect(trouble).toContainText('valid amount')
  // Far more than the 2,26,741 in the account. The refusal must leave the typed text as it was,
  // commas included, so that it can be corrected.
  await amount.fill('9,00,000')
  await save.tap()
  await expect(trouble).toContainText('Could not save')
  await expect(amount).toHaveValue('9,00,000')
  await phone.screenshot('bank-4')
  await amount.fill('741')
  // The answer is lost, yet one tap must bring the balance to 2,26,741 − 741 = 2,26,000, with one
  // entry on the server.
  await fail({ method: 'POST', cut: true })
  await save.tap()
  await expect(phone.get('v2-bankd-baaki')).toContainText('₹2,26,000')
  expect(await booked(standIn, 741)).toBe(1)

  // What didn't arrive can be sent again, or corrected.
  await begin('deposit')
  await amount.fill('1234')
  await fail({ method: 'POST', status: 503 })
  await save.tap()
  await expect(trouble).toContainText('Not saved yet.')
  // While it is unknown whether the entry arrived, its amount is locked: the next tap has to
  // repeat the same 1234, which makes 2,27,234 if booked once.
  await expect(amount).toBeDisabled()
  await phone.screenshot('bank-5')
  await save.tap()
  await expect(phone.get('v2-bankd-baaki')).toContainText('₹2,27,234')
  expect(await booked(standIn, 1234)).toBe(1)

  // Whoever leaves without knowing finds it in its form, and ends the doubt there.
  await begin('deposit')
  await amount.fill('7660')
  await fail({ method: 'POST', status: 503 })
  await save.tap()
  await expect(trouble).toContainText('Not saved yet.')
  await phone.page.goBack()
  // The form is opened anew, and the unsettled 7660 must be in it. Correcting it to 766 gives
  // 2,27,234 + 766 = 2,28,000; had the first amount been booked as well, the balance would be
  // 7,660 higher.
  await begin('deposit')
  await expect(amount).toHaveValue('7660')
  await phone.get('entry-correct').tap()
  await amount.fill('766')
  await save.tap()
  await expect(phone.get('v2-bankd-baaki')).toContainText('₹2,28,000')

  await begin('deposit')
  await amount.fill('66')
  await phone.offline()
  await save.tap()
  await expect(trouble).toContainText('Check your network')
  // Without a network the amount stays in the form, and a plain second tap sends it once the line
  // is back: 2,28,000 + 66 = 2,28,066.
  await expect(amount).toHaveValue('66')
  await phone.offline(false)
  await save.tap()
  await expect(phone.get('v2-bankd-baaki')).toContainText('₹2,28,066')
  expect(await booked(standIn, 766)).toBe(1)
  await phone.page.goBack()
  // The list must have followed the entries made inside the account: 2,28,066 − 234.50 =
  // 2,27,831.50.
  await expect(phone.get('v2-bank-kul')).toContainText('₹2,27,831.50')

  // On a slow line the next form doesn't wait until the account is read anew.
  await cards.first().tap()
  await begin('deposit')
  // Set after the account has been opened once, so that it is the reading after the return that is
  // slow. A form that waited for it would need 8 seconds, twice the 4 seconds given below.
  await standIn.call('POST /standin/delay', { path: ACCOUNTS, method: 'GET', ms: 8000, times: 9 })
  await phone.page.goBack()
  await begin('deposit')
  await expect(amount).toBeVisible({ timeout: patient(4000) })
})

road('the first steps lead to a firm’s first account', async ({ phone, standIn }) => {
  await phone.signIn('9000000010')
  await phone.tapCard('v2-shuruat-bank')
  await phone.get('v2-bank-jodo').tap()
  const [save, trouble] = [phone.get('v2-bankf-bachao'), phone.get('v2-bankf-galti')]
  await phone.get('v2-bankf-bank').fill('State Bank of India')
  await phone.get('v2-bankf-dharak').fill('Lakshmi Wines')
  // Five digits, one fewer than the least allowed.
  await phone.get('v2-bankf-number').fill('12345')
  await save.tap()
  await expect(trouble).toContainText('6 to 20 digits')
  await phone.screenshot('bankf-1')
  await phone.get('v2-bankf-number').fill('12345-678')
  // The fifth character of an IFSC code is a zero, and here it is a 1. The message shows a
  // well-formed code, not the one typed.
  await phone.get('v2-bankf-ifsc').fill('sbin1001234')
  await save.tap()
  await expect(trouble).toContainText('SBIN0001234')
  await phone.get('v2-bankf-ifsc').fill('sbin 0001234')
  await phone.get('v2-bankf-kism-od').tap()
  await phone.get('v2-bankf-mukhya').scrollIntoViewIfNeeded()
  await phone.screenshot('bankf-2')
  await standIn.call('POST /standin/fail', { path: ACCOUNTS, method: 'POST', cut: true })
  await save.tap()
  await expect(phone.get('v2-bank-kul')).toContainText('₹0')
  const { bank_accounts } = await standIn.call('GET /standin/world')
  const own = bank_accounts.filter((one: { accountNumber: string }) => one.accountNumber === '12345678')
  // An array is matched with its length, so a second account booked because of the lost answer
  // would fail here too.
  expect(own).toMatchObject([{ ifscCode: 'SBIN0001234', accountType: 'od' }])
  await phone.page.goBack()
  await phone.get('v2-shuruat-done').tap()
  await expect(phone.get('v2-shuruat-bank-hua')).toBeVisible()
})

road('an assistant manager sees the banks and changes nothing; a salesman is led home', async ({ phone }) => {
  await openBanks(phone, '9000000004')
  await expect(phone.get('v2-bank-kul')).toBeVisible()
  await expect(phone.get('v2-bank-jodo')).toHaveCount(0)
  await phone.page.locator('[data-testid^="v2-bank-"]:is(button)').first().tap()
  await expect(phone.get('v2-bankd-mahina')).toBeVisible()
  // The month has been waited for above. Without that, the absence of these buttons could be
  // confirmed before the page was drawn.
  await expect(phone.page.getByTestId(/^v2-bankd-(badlo|deposit|withdrawal)$/)).toHaveCount(0)
  await phone.signIn('9000000006')
  for (const path of ['/bank-accounts', '/v2/deposits']) {
    await phone.open(path)
    await phone.page.waitForURL('**/home')
  }
})
