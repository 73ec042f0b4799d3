import type { Locator } from 'playwright'
import { followTap } from './notifications.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const
const WRITES = '/api/sales/daily-records'

interface Sale {
  readonly id: string
  readonly shopId: string
  readonly status: string
  readonly amount: number
  readonly lines: readonly { readonly name: string; readonly qty: number }[]
}

const salesOf = async (standIn: StandIn): Promise<Sale[]> => (await standIn.call('GET /standin/world')).daily_sales

/**
 * One sum for the whole shop: shelves with 10 and 5 give 15. It shows how many bottles went, not
 * from which shelf.
 */
const bottlesIn = async (standIn: StandIn, shopId: string): Promise<number> => {
  const { shelves } = await standIn.call('GET /standin/world')
  return Object.values<number>(shelves[shopId]).reduce((sum, count) => sum + count, 0)
}

road('a manager looks at the yellow rows, corrects them and approves the sheet', async ({ phone, standIn }) => {
  // The world is as at the start, so its first sale is a known one. Sheets that a road adds later
  // are read from the end of the list.
  const { id, shopId } = (await salesOf(standIn))[0]!
  // Has to be read before the approval, as the stock goes down with it.
  const bottles = await bottlesIn(standIn, shopId)
  const row = (name: string, at: number) => phone.get(`parcha-${name}-${id}-${at}`)
  const tap = async (wanted: Locator, towards?: number) => {
    await phone.scrollTo(wanted, towards)
    await wanted.tap()
  }
  await phone.openSales(MANAGER)
  await phone.scrollTo(phone.get(`v2-parcha-kholo-${id}`))
  await expect(phone.get(`v2-parcha-${id}`)).toContainText('5 rows to check')
  await phone.get(`v2-parcha-kholo-${id}`).tap()

  await expect(row('wajah', 4)).toHaveText('Not sure this was read right')
  await expect(row('pankti', 6)).not.toContainText('Count')
  await expect(phone.get('parcha-manzoor')).toBeDisabled()
  // The five rows are settled one by one below, each in another way. Until the last of them the
  // approval stays locked.
  await expect(phone.get('parcha-manzoor-wajah')).toHaveText('Check 5 yellow rows first')
  await tap(row('sujhaav', 1))
  // Taking the suggestion sets the count and works out the total in the head anew.
  await expect(row('ginti', 1)).toHaveText('14')
  await expect(phone.get(`v2-parcha-rakam-${id}`)).toHaveText('₹34,510')

  await phone.offline()
  // Without a network the row must stay open, so that the same tap works once the network is back.
  await tap(row('waisa', 2))
  await expect(phone.page.getByText('Not saved. Check your network')).toBeVisible()
  await phone.offline(false)
  await tap(row('waisa', 2))
  await expect(row('waisa', 2)).toHaveCount(0)

  await phone.scrollTo(row('khana', 3))
  // Typed but not sent. The scrolling below takes the row out of the page, and the number must
  // still be there when it returns.
  await row('khana', 3).fill('15')
  await phone.scrollTo(phone.page.getByText('Reading the sale sheet').last(), -400)
  await phone.get('v2-chat-suchi').evaluate((list) => {
    // Moving the list by script sends no wheel event, so one is sent first, as a hand on the wheel
    // would.
    list.dispatchEvent(new WheelEvent('wheel', { bubbles: true }))
    list.scrollTop -= 6000
  })
  await expect(row('khana', 3)).toHaveCount(0)
  await phone.scrollTo(row('khana', 3))
  await expect(row('khana', 3)).toHaveValue('15')
  await row('waisa', 3).tap()
  await expect(row('ginti', 3)).toHaveText('15')
  await tap(row('waisa', 4))
  await phone.scrollTo(row('khana', 5))
  // With the field emptied the row can still be settled. Its count then stands at 5, not at
  // nothing.
  await row('khana', 5).fill('')
  await row('waisa', 5).tap()
  await expect(phone.get('parcha-manzoor')).toBeEnabled()
  await expect(row('ginti', 5)).toHaveText('5')

  await tap(phone.get('parcha-manzoor'))
  await expect(phone.page.getByText('The stock goes down at once.')).toBeVisible()
  await phone.get('parcha-manzoor-haan').tap()
  await expect(phone.get(`v2-parcha-${id}`)).toContainText('Approved')
  await expect(phone.get('parcha-manzoor')).toHaveCount(0)
  const sale = (await salesOf(standIn))[0]!
  const sold = sale.lines.reduce((sum, { qty }) => sum + qty, 0)
  // Read again after the approval, since the corrections have changed the lines. Both figures come
  // from the server, not from the screen.
  expect([sale.status, bottles - (await bottlesIn(standIn, shopId))]).toEqual(['approved', sold])
})

road('waiting sales lead to the head of a long sheet, and who closes it still sees it', async ({ phone, standIn }) => {
  const { id, shopId } = (await salesOf(standIn))[0]!
  const figure = phone.get(`v2-parcha-rakam-${id}`)
  await phone.signIn(MANAGER)
  // From the second time on the phone remembers the newest messages, and those around the sheet come later.
  for (let visit = 1; visit <= 2; visit++) {
    if (visit > 1) await phone.page.goBack()
    await phone.tapCard('v2-aapke-liye')
    await phone.get(`v2-aapke-liye-${shopId}`).tap()
    // Only 'attached', not visible: on a long sheet the button lies far below the head, which is
    // what should be in view.
    await phone.get('parcha-manzoor').waitFor({ state: 'attached' })
    // The list may still move on with the last rows.
    await phone.page.waitForTimeout(500)
    await expect(figure).toBeInViewport()
  }
  // The button to close is at the foot, so the head is out of view when it is tapped. As the rows
  // fold away, the list has to bring the head back.
  await phone.scrollTo(phone.get(`v2-parcha-band-${id}`))
  await expect(figure).not.toBeInViewport()
  await phone.page.waitForTimeout(500)
  await phone.get(`v2-parcha-band-${id}`).tap()
  await expect(figure).toBeInViewport()
})

road(
  'a notice leads to its sheet with the rows open, and answers that are lost book nothing twice',
  async ({ phone, newPhone, standIn }) => {
    const { shopId } = (await salesOf(standIn))[0]!
    await phone.openSales(MANAGER)
    await standIn.call('POST /standin/sheet', { shop_id: shopId, amount: 4000, yellow: 1 })
    // The sheet just added is the last in the list.
    const { id } = (await salesOf(standIn)).at(-1)!
    const bottles = await bottlesIn(standIn, shopId)
    // Looked up anew at each use. When it counts none at the end, no such button is left in the
    // whole chat.
    const open = phone.page.locator('[data-testid^="v2-manzoori-"]').last()
    await phone.scrollTo(open)
    await open.tap()
    const keep = phone.get(`parcha-waisa-${id}-1`)
    await phone.scrollTo(keep)

    // A second phone beside the manager's. It sees how many rows are to be checked, but gets no
    // button to open them.
    const salesman = await newPhone()
    await salesman.openSales(SALESMAN)
    await salesman.scrollTo(salesman.get(`v2-parcha-${id}`))
    await expect(salesman.get(`v2-parcha-${id}`)).toContainText('1 row to check')
    await expect(salesman.get(`v2-parcha-kholo-${id}`)).toHaveCount(0)

    // The change of a row is a PATCH and the approval below a POST on the same path, so each cut
    // hits its own step.
    await standIn.call('POST /standin/fail', { path: WRITES, method: 'PATCH', cut: true })
    await keep.tap()
    // The answer was lost, yet the row must count as settled without another tap.
    await expect(phone.get('parcha-manzoor')).toBeEnabled()
    await standIn.call('POST /standin/fail', { path: WRITES, method: 'POST', cut: true })
    await phone.scrollTo(phone.get('parcha-manzoor'))
    await phone.get('parcha-manzoor').tap()
    await phone.get('parcha-manzoor-haan').tap()
    await expect(phone.get(`v2-parcha-${id}`)).toContainText('Approved')
    // Nobody has touched this phone since: the approval reaches it by itself.
    await expect(salesman.get(`v2-parcha-${id}`)).toContainText('Approved')
    // The notice still says that it waits, and leads to nothing more.
    await expect(open).toHaveCount(0)
    const sold = (await salesOf(standIn)).at(-1)!.lines.reduce((sum, { qty }) => sum + qty, 0)
    // An approval that was repeated after the lost answer and booked again would take twice the
    // sum.
    expect(bottles - (await bottlesIn(standIn, shopId))).toBe(sold)
  },
)

road('a row with more than the shelf holds is corrected, and the sheet approved once', async ({ phone, standIn }) => {
  const { shopId } = (await salesOf(standIn))[0]!
  // Two yellow rows, and a last line that asks for 3 more than the shelf holds.
  await standIn.call('POST /standin/sheet', { shop_id: shopId, amount: 4000, yellow: 2, over: 3 })
  const { id, lines } = (await salesOf(standIn)).at(-1)!
  const bottles = await bottlesIn(standIn, shopId)
  const row = (name: string, at: number) => phone.get(`parcha-${name}-${id}-${at}`)
  const tap = async (wanted: Locator) => {
    await phone.scrollTo(wanted)
    // The row before may still fold, and bring this button under the finger: so soon that is half of a double tap.
    await phone.page.waitForTimeout(750)
    await wanted.tap()
  }
  const approve = async () => {
    // Waits for the button, as it stays locked while a yellow row is open.
    await expect(phone.get('parcha-manzoor')).toBeEnabled()
    await tap(phone.get('parcha-manzoor'))
    // The question must name the shop, the quantity and the sum. Of several open dialogs the last
    // is meant.
    await expect(phone.page.locator('dialog[open]').last()).toContainText(/Balaji Wines Main Road · \d+ \w+ · ₹[\d,]+/)
    await phone.get('parcha-manzoor-haan').tap()
  }
  await phone.signIn(MANAGER)
  await phone.tapCard('v2-aapke-liye')
  await phone.get(`v2-aapke-liye-${shopId}`).tap()
  // The sheet stands at the end of the chat, and its last row comes late.
  await phone.get('parcha-manzoor').waitFor({ state: 'attached' })
  await expect(row('khana', 1)).toBeInViewport()
  // He knows better than the desk, and is wrong.
  await row('khana', 1).fill('900')
  for (const at of [1, 2]) {
    await tap(row('waisa', at))
    await expect(row('khana', at)).toHaveCount(0)
  }
  await approve()

  await expect(phone.get('parcha-jhagda')).toBeInViewport()
  // Rows count from one, so the last row has the number lines.length, while its line is found with
  // at(-1).
  const last = lines.length
  // A last line of 10 would read 'stock 7 · sold 10', because it was made with 3 too many.
  await expect(row('stock', last)).toHaveText(`stock ${lines.at(-1)!.qty - 3} · sold ${lines.at(-1)!.qty}`)
  await phone.scrollTo(row('khana', 1))
  // So many there aren't: only another count is an answer.
  await expect(row('waisa', 1)).toBeDisabled()
  // One bottle is a count that the shelf can give, so the button works again.
  await row('khana', 1).fill('1')
  await tap(row('waisa', 1))
  await expect(row('khana', 1)).toHaveCount(0)
  // Whoever approves means what he has typed, too.
  await phone.scrollTo(row('khana', last))
  // Its own button isn't tapped. The approval has to take the typed number along, or the row would
  // be refused again.
  await row('khana', last).fill('1')
  await approve()
  await expect(phone.get(`v2-parcha-${id}`)).toContainText('Approved')
  const sold = (await salesOf(standIn)).at(-1)!.lines.reduce((sum, { qty }) => sum + qty, 0)
  // The refused attempt must have taken nothing: only the corrected lines may be missing from the
  // shelves.
  expect(bottles - (await bottlesIn(standIn, shopId))).toBe(sold)
})

road('why the newest sheet is refused stands in view, though the chat follows its end', async ({ phone, standIn }) => {
  const { shopId } = (await salesOf(standIn))[0]!
  await standIn.call('POST /standin/sheet', { shop_id: shopId, amount: 4000 })
  const { id } = (await salesOf(standIn)).at(-1)!
  await phone.openSales(OWNER)
  await phone.get(`v2-parcha-kholo-${id}`).tap()
  await phone.get('parcha-manzoor').waitFor()
  await phone.get('v2-chat-suchi').evaluate((list) => {
    list.dispatchEvent(new WheelEvent('wheel', { bubbles: true }))
    // Puts the list at its very end, where the chat follows what is added. The reason for the
    // refusal, which comes further up, could then be pushed out of view.
    list.scrollTop = list.scrollHeight
  })
  // The refusal is ordered for the approval alone: reading the sheet is no POST and still works.
  await standIn.call('POST /standin/fail', { path: WRITES, method: 'POST', status: 422, body: { status: 'other' } })
  await phone.get('parcha-manzoor').tap()
  await phone.get('parcha-manzoor-haan').tap()
  // Further up it would lie below the header.
  await expect.poll(async () => (await phone.get('parcha-jhagda').boundingBox())?.y).toBeGreaterThan(100)
})

road('a notice about a sheet of an older day fetches it, and opens its rows', async ({ phone, standIn }) => {
  const { shopId } = (await salesOf(standIn))[0]!
  // The chat is already open when the older sheet is made, so its notice arrives in a list that is
  // standing there.
  await phone.openSales(MANAGER)
  // Twelve days of 86,400,000 milliseconds back, of which the first ten characters are the day. It
  // is the day in UTC.
  const date = new Date(Date.now() - 12 * 86_400_000).toISOString().slice(0, 10)
  const { id } = await standIn.call('POST /standin/sheet', { shop_id: shopId, date, amount: 4000, yellow: 1 })
  const open = phone.page.locator('[data-testid^="v2-manzoori-"]').last()
  await phone.scrollTo(open)
  // Makes the fetch slow enough to be noticed. The row must come into view even if it arrives long
  // after the tap.
  await standIn.call('POST /standin/delay', { path: '/api/sales/daily-sales', ms: 1500 })
  await open.tap()
  await expect(phone.get(`parcha-waisa-${id}-1`)).toBeInViewport()
})

road(
  'a notification asks before it leads away from a typed count, and no more once that is sent',
  async ({ phone, standIn }) => {
    const { id } = (await salesOf(standIn))[0]!
    const field = phone.get(`parcha-khana-${id}-3`)
    // Used twice with the same kind of notification, so only the state of the typed count differs
    // between the two.
    const follow = () => followTap(phone, standIn, MANAGER, { type: 'cash_request' })
    await phone.openSales(MANAGER)
    await phone.scrollTo(phone.get(`v2-parcha-kholo-${id}`))
    await phone.get(`v2-parcha-kholo-${id}`).tap()
    await phone.scrollTo(field)
    // Typed and not sent, which is what makes the first notification ask before it leaves.
    await field.fill('15')
    await follow()
    await phone.page.getByRole('button', { name: 'Stay here' }).tap()
    await phone.get(`parcha-waisa-${id}-3`).tap()
    // The field goes when the count is settled. Following again before that could bring the same
    // question once more.
    await expect(field).toHaveCount(0)
    await follow()
    // Reached without a tap on any question, as nothing typed is left to lose.
    await expect(phone.page).toHaveURL('/finance/requests')
  },
)
