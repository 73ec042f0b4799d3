import { readFile } from 'node:fs/promises'
import { expect, road } from '../road.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'

/**
 * The part of a stored audit that these roads read. Cash and stock are optional because an audit
 * may cover just one of the two.
 */
interface Audit {
  readonly id: string
  readonly type: string
  readonly status: string
  readonly cash?: Record<string, unknown>
  readonly stock?: { readonly items: readonly Record<string, unknown>[] }
}

road('a drawer is counted against the books, once on a bad line, and its audit ends', async ({ phone, standIn }) => {
  const { page } = phone
  const world = () => standIn.call('GET /standin/world')
  // The audits already there are kept for their number: slicing the later list at that length
  // leaves those made by this road, provided new ones are added at the end.
  const { audits: before, cash_entries: entries, shops } = await world()
  const inFirstShop = entries.filter((one: { shopId: string }) => one.shopId === shops[0].id)
  // The books' figure is the sum of the first shop's cash entries, rounded to whole rupees to
  // match what the screen shows.
  const expected = Math.round(inFirstShop.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0))
  await standIn.call('POST /standin/fail', { path: '/api/audits/pending', times: 10 })
  await phone.signIn(MANAGER)
  await phone.open('/gallery.html?phone#Audits.older')
  await phone.get('audits-open').tap()
  await phone.get('audit-pending-failed').waitFor()
  // A list that could not be loaded may not pass for an empty one.
  await expect(page.getByText('All caught up!')).toHaveCount(0)

  // Cuts a POST to the given path. It is set just before the tap it is meant for, so that no
  // earlier request uses it up.
  const lose = (what: string) => standIn.call('POST /standin/fail', { path: what, method: 'POST', cut: true })
  await lose('/api/audits/sessions/start')
  await phone.get('audit-quick-cash').tap()
  await expect(phone.get('audit-expected')).toContainText(`₹${expected.toLocaleString('en-IN')}`)
  await phone.get('audit-note-10').fill('5')
  await phone.get('audit-coin-10').fill('3')
  // Five notes of 10 are 50 and three coins of 10 are 30, together 80.
  await expect(phone.get('audit-counted')).toContainText('₹80')

  // Half counted, left, and taken up again.
  await page.goBack()
  await phone.get('audits-open').tap()
  await phone.get('audit-quick-combined').tap()
  // Asking for another kind of audit while one is open brings up the question of cancelling.
  // Answering no must leave the open one as it was, with its five notes.
  await phone.get('audit-cancel-yes-no').tap()
  await phone.get('audit-continue').tap()
  await expect(phone.get('audit-note-10')).toHaveValue('5')
  // 80 is already counted, so the rest goes in as coins of 1. With 5,000 in the books that would
  // be 4,920 coins, and the variance comes to nought.
  await phone.get('audit-coin-1').fill(String(expected - 80))
  await expect(phone.get('audit-variance')).toContainText('+₹0')

  await phone.offline()
  await phone.get('audit-cash-submit').tap()
  await phone.get('audit-cash-error').waitFor()
  await phone.offline(false)
  await lose('/api/audits/sessions')
  await phone.get('audit-cash-submit').tap()
  await phone.get('audit-complete-reason').fill('All there')
  // Closing the audit is a second request after the count itself, so it gets a cut of its own.
  await lose('/api/audits/sessions')
  await phone.get('audit-complete').tap()
  await page.getByText('Audit completed successfully!').waitFor()
  await phone.get('audit-start').waitFor()
  const made: Audit[] = (await world()).audits.slice(before.length)
  // The five notes and three coins of 10 are stored under one key, hence 8. Matching against an
  // array of one also proves that the cut requests made no second audit.
  expect(made).toMatchObject([{ status: 'completed', notes: 'All there', cash: { denominations: { 10: 8 } } }])
  await phone.get(`audit-recent-${made[0]!.id}`).waitFor()

  await phone.get('audit-history').tap()
  await phone.get('audit-export').tap()
  await phone.get('audit-export-csv').tap()
  // The wait for the download starts before the tap, since an event that fires earlier would be
  // missed.
  const download = page.waitForEvent('download')
  await phone.get('audit-exported').getByRole('button', { name: 'Open' }).tap()
  expect(await readFile(await (await download).path(), 'utf8')).toContain('"Conducted by"')

  // A report that nobody has opened isn't left to the next person.
  await phone.get('audit-export').tap()
  await phone.get('audit-export-csv').tap()
  await phone.get('audit-exported').waitFor()
  // The session ends from outside while the report still waits to be opened, and the report must
  // go with it.
  await phone.signOutElsewhere()
  await expect(phone.get('audit-exported')).toHaveCount(0)
})

road('bottles first, then cash: only the last step asks whether the audit is done', async ({ phone, standIn }) => {
  const { page } = phone
  const { shelves, shops, audits: before } = await standIn.call('GET /standin/world')
  await phone.signIn(MANAGER)
  await phone.open('/gallery.html?phone#Audits.older')
  await phone.get('audits-open').tap()
  await phone.get('audit-start').tap()
  await phone.get('audit-new-combined').tap()
  await phone.get('audit-tab-inventory').tap()
  // Four products from the first shop's shelf: three are counted, and the last is typed in and
  // erased again.
  const [same, more, less, untouched] = Object.keys(shelves[shops[0].id])
  // Types the shelf's own figure plus the wanted variance, so the outcome is known beforehand: 12
  // bottles on the shelf and a variance of -3 give 9.
  const fill = async (id: string, variance: number) => {
    await phone.get(`audit-count-${id}`).fill(String(shelves[shops[0].id][id] + variance))
  }
  await fill(same!, 0)
  await fill(more!, 2)
  await fill(less!, -3)
  // Typed by mistake, and erased.
  const other = phone.get(`audit-count-${untouched}`)
  await other.fill('4')
  await expect(phone.get('audit-verified')).toHaveText('4 items verified')
  // An emptied field must count as not verified, not as zero bottles, so the number goes from 4
  // back to 3.
  await other.fill('')
  await expect(phone.get(`audit-product-${more}`)).toContainText('+2')
  await expect(phone.get(`audit-product-${less}`)).toContainText('-3')
  await phone.get('audit-search').fill('no such bottle')
  await page.getByText('No items found').waitFor()
  // A search that hides every row must not lose what was typed in them.
  await expect(phone.get('audit-verified')).toHaveText('3 items verified')
  await phone.get('audit-stock-submit').tap()
  // In a combined audit the bottles are one half, so sending them leads on to the cash and doesn't
  // close anything.
  await page.getByText('Inventory audit submitted! Now complete cash audit.').waitFor()
  await phone.get('audit-tab-cash').tap()
  await phone.get('audit-cash-submit').tap()
  // No cash was typed, and sending an empty count has to be confirmed first.
  await phone.get('audit-nothing-yes').tap()
  await phone.get('audit-complete').tap()
  await page.getByText('Audit completed successfully!').waitFor()
  const made: Audit[] = (await standIn.call('GET /standin/world')).audits.slice(before.length)
  // Exactly three variances, in the order of the shelf; the erased product must be absent.
  expect(made[0]!.stock!.items.map(({ variance }) => variance)).toEqual([0, 2, -3])
})

road('a critical sign is seen, answered once, and never hidden by a failure', async ({ phone, newPhone, standIn }) => {
  const { page } = phone
  const found = async (): Promise<{ id: string; severity: string; answer?: object }[]> =>
    (await standIn.call('GET /standin/world')).theft_anomalies
  await standIn.call('POST /standin/fail', { path: '/api/theft/anomalies', times: 20 })
  await phone.signIn(MANAGER)
  await phone.open('/gallery.html?phone#Theft.older')
  await phone.get('theft-open').tap()
  await phone.get('theft-worst-failed').waitFor()
  await expect(page.getByText('All systems operating normally')).toHaveCount(0)
  // The badge still tells of unread signs while the list itself can't be loaded.
  await expect(phone.get('theft-unread')).toHaveText('9+')
  await page.goBack()

  await standIn.call('POST /standin/reset')
  await phone.signIn(MANAGER)
  await phone.open('/gallery.html?phone#Theft.older')
  const { data: made } = await standIn.call('POST /standin/anomaly', { type: 'void_pattern', severity: 'critical' })
  // A critical sign that was there before the new one. The world must hold such a sign, or the
  // road stops here.
  const old = (await found()).find(({ id, severity }) => severity === 'critical' && id !== made.id)!
  await phone.get('theft-open').tap()
  await phone.get(`anomaly-${old.id}-reject`).tap()
  await phone.get('anomaly-dismiss-reason').fill('Counted twice')
  await phone.get('anomaly-dismiss').tap()
  await page.getByText('Anomaly dismissed').waitFor()
  await expect(phone.get(`anomaly-${old.id}`)).toHaveCount(0)
  await standIn.call('POST /standin/fail', { path: '/api/theft/anomalies', method: 'POST', cut: true })
  await phone.get(`anomaly-${made.id}-approve`).tap()
  await phone.get('anomaly-acknowledge').tap()
  await page.getByText('Anomaly acknowledged').waitFor()
  const answers = (await found()).filter(({ id }) => id === old.id || id === made.id).map(({ answer }) => answer)
  expect(answers).toMatchObject([{ kind: 'acknowledged' }, { kind: 'dismissed', reason: 'Counted twice' }])

  const salesman = await newPhone()
  await salesman.signIn(SALESMAN)
  await salesman.open('/gallery.html?phone#Theft.older')
  await salesman.get('theft-open').tap()
  await expect(salesman.get('theft-denied')).toContainText('requires Manager access')
})
