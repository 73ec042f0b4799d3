import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'
import { addPages, enterPurchase, photoOf, readPages, rowOf } from './purchaseSteps.ts'

const [MANAGER, EXECUTIVE, SALESMAN] = ['9000000003', '9000000005', '9000000006'] as const
const PURCHASE = '/api/inventory/purchases/smart-purchase'
const APPLY = { path: `${PURCHASE}/apply`, method: 'POST' }
const SHOTS = process.env.SHOTS

/**
 * Counts across the whole module, so that the pictures sort in the order they were taken:
 * b01-ready, then b02-confirm. Without SHOTS nothing is counted, and the pauses fall away too.
 */
let shots = 0
const shot = async (phone: Phone, name: string) => {
  if (!SHOTS) return
  await phone.page.waitForTimeout(400)
  await phone.page.screenshot({ path: `${SHOTS}/b${String(++shots).padStart(2, '0')}-${name}.png` })
}

/**
 * The last match, as the same text may stand on the page more than once.
 */
const says = (phone: Phone, text: string | RegExp) => expect(phone.page.getByText(text).last()).toBeVisible()

/** A bill whose pages have these names, with its gate pass, read at once. */
async function readBill(phone: Phone, standIn: StandIn, pages: readonly string[], gatePass: string, language?: string) {
  // Has to come before the pages are read, since it sets how long the reading job takes.
  await standIn.call('POST /standin/jobs', { path: `${PURCHASE}/jobs`, seconds: 1 })
  await enterPurchase(phone, language)
  await addPages(phone, 'bill', ...pages)
  await addPages(phone, 'gatePass', gatePass)
  await readPages(phone)
  await phone.get('purchase-review').waitFor()
}

/**
 * For a first sending, which is asked about before it goes out. A repeat after an unclear answer
 * isn't asked again, so the roads tap the submit button alone there.
 */
const submit = async (phone: Phone) => {
  await phone.get('ai-purchase-submit').tap()
  await phone.get('ai-purchase-preflight-haan').tap()
}

/** The stand-in reads much the same goods from each photo, and he is asked about the bills before. */
const sayAnother = (phone: Phone) => phone.get('v2-supd-alag').tap()

/** Purchases that were made by now, the newest first. */
async function purchases(standIn: StandIn) {
  const { purchases: all } = await standIn.call('GET /standin/world')
  // The world begins with 45 purchases and new ones come first: with 47 in all, the first two are
  // returned.
  return all.slice(0, all.length - 45)
}

road('a plain bill is booked once, whatever becomes of the answer', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await readBill(phone, standIn, ['1'], 'pass')
  // The answer is cut off, not the booking: the next try is told that PUR-1046 is there already.
  await standIn.call('POST /standin/fail', { ...APPLY, cut: true })
  await shot(phone, 'ready')
  await phone.get('ai-purchase-submit').tap()
  await shot(phone, 'confirm')
  await phone.get('ai-purchase-preflight-haan').tap()
  await expect(phone.get('purchase-not-known')).toBeVisible()
  await shot(phone, 'unknown')
  // Sent again from the same page, so the server can recognise it. The refusal names the purchase,
  // and the count below stays at one.
  await phone.get('ai-purchase-submit').tap()
  await expect(phone.get('kharid-inkaar-chadhChuka')).toContainText('PUR-1046')
  await shot(phone, 'entered')
  await phone.get('kharid-inkaar-theek').tap()
  await expect(phone.get('ai-purchase')).toHaveCount(0)
  expect(await purchases(standIn)).toHaveLength(1)

  // The same bill, with another photo of its gate pass.
  await readBill(phone, standIn, ['1'], 'other pass', 'hi')
  // A slip of the finger, put right.
  await phone.get('purchase-details').tap()
  const supplier = phone.get('bill-vendor')
  for (const name of ['Ganesh Soda', 'Mysuru Wine House']) {
    await supplier.tap()
    await shot(phone, 'suppliers')
    await phone.get('vendor-list').getByText(name).tap()
    await expect(supplier).toContainText(name)
  }
  await shot(phone, 'supplier')
  await phone.page.goBack()
  await phone.get('ai-purchase-submit').tap()
  // The gate has to name the last supplier picked, not the first.
  await expect(phone.get('gate-vendor')).toHaveText('सप्लायर: Mysuru Wine House')
  await shot(phone, 'gate-supplier')
  await phone.get('ai-purchase-preflight-haan').tap()
  await sayAnother(phone)
  await expect(phone.get('kharid-inkaar-numberPehle')).toBeVisible()
  // Sending again stays barred while the bill number is the one already used; typing N-2 opens the
  // button.
  await expect(phone.get('kharid-inkaar-dobara')).toBeDisabled()
  await shot(phone, 'number')
  await phone.get('kharid-inkaar-bill-number').fill('N-2')
  await phone.get('kharid-inkaar-dobara').tap()
  await says(phone, /^ख़रीद PUR-1047 दर्ज/)
  await shot(phone, 'saved')
  expect((await purchases(standIn))[0]).toMatchObject({ invoice_number: 'N-2', vendor_name: 'Mysuru Wine House' })

  // The browser dies while the server books.
  await readBill(phone, standIn, ['2'], 'pass')
  await standIn.call('POST /standin/delay', { ...APPLY, ms: 8000 })
  await submit(phone)
  await sayAnother(phone)
  // Killing the browser makes sense only once the third purchase exists. Otherwise the later try
  // would book it for the first time and prove nothing.
  await expect.poll(async () => (await purchases(standIn)).length).toBe(3)
  await phone.page.goBack()
  // Going back doesn't leave the page while an answer is still due.
  await expect(phone.get('ai-purchase')).toBeVisible()
  await phone.killBrowser()
  await enterPurchase(phone, 'hi')
  await shot(phone, 'offered')
  // The draft has outlived the browser, and with it the knowledge that the purchase was already
  // sent: no question comes, and the server points to PUR-1048.
  await phone.get('purchase-draft').tap()
  await phone.get('ai-purchase-submit').tap()
  await expect(phone.get('kharid-inkaar-line')).toContainText('PUR-1048')
  await shot(phone, 'entered-hi')
  await phone.get('kharid-inkaar-theek').tap()
  expect(await purchases(standIn)).toHaveLength(3)

  // The server doesn't name the purchase.
  await readBill(phone, standIn, ['3'], 'pass', 'hi')
  // A success without a purchase in it must not pass for a booking, so the phone shows an
  // unverified receipt.
  await standIn.call('POST /standin/fail', { ...APPLY, status: 200, body: {} })
  await submit(phone)
  await sayAnother(phone)
  await expect(phone.get('purchase-unverified-receipt')).toBeVisible()
  await shot(phone, 'unconfirmed')
  // Here the button leads to the history, from where the next line comes back.
  await phone.get('ai-purchase-submit').tap()
  await phone.get('history-back').tap()
  await phone.get('ai-purchase-back').tap()
  await expect(phone.get('ai-purchase')).toHaveCount(0)
  await enterPurchase(phone)
  await phone.get('purchase-draft').tap()
  await phone.get('ai-purchase-submit').tap()
  // 1049 follows directly on 1048: the unclear answer and the way through the draft have used up
  // no further number.
  await says(phone, /^Saved purchase PUR-1049/)
})

/** Takes the first of the products that are proposed for an uncertain row, or leaves it out. */
async function settle(phone: Phone, number: number, isWanted = true) {
  const row = await rowOf(phone, number)
  if (isWanted) return row.getByTestId('row-pick-0').tap()
  // Leaving a row out goes through its edit page and a question of its own.
  await phone.get(`purchase-row-${number}-edit`).tap({ position: { x: 6, y: 6 } })
  await phone.get('edit-remove').tap()
  await phone.get('purchase-remove').tap()
}

road('a bill with all that can be odd needs its photo, its ticks and its supplier', async ({ phone, standIn }) => {
  await phone.signIn(SALESMAN)
  await readBill(phone, standIn, ['1', '2'], 'pass')
  const create = async () => {
    await phone.get('purchase-vendor-missing').tap()
    await phone.get('vendor-save').tap()
  }
  await create()
  await says(phone, 'Only a manager can add a supplier')
  await shot(phone, 'refused')
  // He can still say that it is one who is there.
  await phone.get('vendor-list').getByText('Deccan Beverages').tap()
  await expect(phone.get('purchase-vendor-missing')).toHaveCount(0)

  await phone.signIn(MANAGER)
  await readBill(phone, standIn, ['1', '2'], 'pass', 'hi')
  await expect(phone.get('ai-purchase-submit')).toBeDisabled()
  // The supplier is created although the answer is lost. The phone reports a network error, and
  // creating him again must find the same one, as the count of one shows.
  await standIn.call('POST /standin/fail', { path: `${PURCHASE}/vendor`, cut: true })
  await phone.get('purchase-vendor-missing').tap()
  await shot(phone, 'vendor')
  await phone.get('vendor-save').tap()
  await says(phone, 'इंटरनेट नहीं मिल रहा। नेटवर्क देखकर फिर कोशिश करें।')
  // He may be in the list, and only be read wrong.
  await phone.get('purchase-vendor-missing').tap()
  await phone.get('vendor-listed').tap()
  await phone.get('vendor-list').waitFor()
  await shot(phone, 'listed')
  await phone.page.goBack()
  await create()
  await expect(phone.get('purchase-vendor-missing')).toHaveCount(0)
  const { vendors } = await standIn.call('GET /standin/world')
  expect(vendors.filter(({ name }: { name: string }) => name.startsWith('Nandi'))).toHaveLength(1)

  // The second row is left out, so that places and positions differ. Two rows are the same product.
  await shot(phone, 'rows')
  await settle(phone, 1)
  await settle(phone, 2, false)
  await settle(phone, 3)
  await settle(phone, 20)
  await settle(phone, 22)
  await phone.get('ai-purchase-submit').tap()
  await shot(phone, 'photos')
  // Waiting has to start before the tap that opens the chooser, or the event could be missed;
  // hence the await further down.
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('photo-0-front').tap()
  await phone.get('pick-gallery').tap()
  await (await chooser).setFiles(await photoOf('label'))
  await phone.get('photos-submit').tap()
  await shot(phone, 'gate')
  const yes = phone.get('ai-purchase-preflight-haan')
  const boxes = phone.page.locator('[data-testid^="gate-"][type="checkbox"]')
  for (const box of await boxes.all()) {
    // This tick is not demanded. Yes stays shut until the last of the others is set, then opens
    // without it.
    if ((await box.getAttribute('data-testid')) === 'gate-zero') continue
    await expect(yes).toBeDisabled()
    await box.tap()
  }
  await yes.tap()
  await expect(phone.get('purchase-blocked')).toContainText('पंक्तियाँ देखनी हैं: 3')
  await shot(phone, 'blocked')
  // The same product once more, and one whose price nobody knows.
  for (const [position, number] of [
    [18, 20],
    [16, 18],
  ]) {
    // The number is the row on the bill, the position its place among the rows sent, from 0. Row 2
    // was left out, so row 20 is at 20 - 1 - 1 = 18 and row 18 at 16.
    await phone.get(`blocked-${position}-keep`).tap()
    await says(phone, new RegExp(`^पंक्ति ${number}: `))
    await phone.get('ai-purchase-submit').tap()
    // Each new sending asks for the ticks again, and this time gate-zero gets one as well.
    for (const box of await boxes.all()) await box.tap()
    await yes.tap()
  }
  await says(phone, /^ख़रीद PUR-1046 दर्ज .*: 3$/)
  await shot(phone, 'created')
})

road('what an executive books waits for approval', async ({ phone, standIn }) => {
  await phone.signIn(EXECUTIVE)
  await readBill(phone, standIn, ['1'], 'pass')
  await phone.offline()
  await submit(phone)
  await says(phone, 'Not saved. Check your network and try again.')
  await shot(phone, 'offline')
  await phone.offline(false)
  await phone.get('ai-purchase-submit').tap()
  // The first new number: the try without a network has booked nothing.
  await says(phone, /^Saved purchase PUR-1046/)
  expect((await purchases(standIn))[0].status).toBe('pending')
})
