import { drawBankSlip } from '../backend/media/scenes.ts'
import type { Phone } from './Phone.ts'
import { expect, patient, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, ASSISTANT] = ['9000000001', '9000000003', '9000000004'] as const
const JOBS = '/api/inventory/stocks/smart-setup/jobs'

/** Phones give every photo the same name. */
const photosNamed = (name: string, count: number) =>
  Promise.all(
    Array.from({ length: count }, async (_, at) => {
      // The drawn text joins the name and the position: name 1 with three photos gives 10, 11 and
      // 12. As the file names are equal, the content alone tells the photos apart.
      const buffer = Buffer.from(await drawBankSlip(`${name}${at}`, 400).bytes())
      return { name: 'image.jpg', mimeType: 'image/jpeg', buffer }
    }),
  )

/**
 * Returns when the files are handed over, not when the app has taken them in. A caller that
 * depends on the number of pages waits for the counter.
 */
async function choose(phone: Phone, set: 'beer' | 'non_beer', name: string, count: number) {
  await phone.get(`v2-register-${set}`).tap()
  const gallery = phone.page.waitForEvent('filechooser')
  await phone.get('v2-register-gallery').tap()
  await (await gallery).setFiles(await photosNamed(name, count))
}

/**
 * Asks the server anew on each call, so it can be polled. A job becomes shop, category and number
 * of pages, where the pages are counted by their row counts: five entries give 5.
 */
const heldBy = async (standIn: StandIn) => {
  const { jobs, desk_records } = await standIn.call('GET /standin/world')
  return {
    jobs: jobs.map(({ shopId, result }: { shopId: string; result: Record<string, never> }) => {
      const { filter_context, page_row_counts } = result as never as {
        filter_context: { category_name: string }
        page_row_counts: []
      }
      return [shopId, filter_context.category_name, page_row_counts.length]
    }),
    sessions: desk_records.map(({ sessionId }: { sessionId: string }) => sessionId) as string[],
  }
}

async function openStock(phone: Phone, shopId: string) {
  await phone.get('v2-tab-2').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shopId}`).tap()
}

road('a register is photographed, the phone put away, and the stock stands in the shop', async ({ phone, standIn }) => {
  const shopId = (await standIn.call('GET /standin/world')).shops[6].id
  await phone.signIn(MANAGER)
  await openStock(phone, shopId)
  await phone.get('v2-stock-lagao').tap()
  // A trial waits until the page has come to rest.
  await phone.get('v2-register-non_beer').tap({ trial: true })
  const place = await phone.get('v2-register-non_beer').boundingBox()
  await choose(phone, 'beer', '1', 8)
  // Eight were chosen and five fit, which leaves the three that the message speaks of.
  await expect(phone.get('v2-register-ginti-beer')).toHaveText('5/5')
  await expect(phone.page.getByText('3 photos not added — «Beer» takes at most 5 pages')).toBeVisible()
  // It would move away under the finger, and the next pages go to the beer.
  expect(await phone.get('v2-register-non_beer').boundingBox()).toEqual(place)
  // With the beer pages alone this first register can't be sent yet.
  await expect(phone.get('v2-register-bhejo')).toBeDisabled()
  await phone.get('v2-register-non_beer').tap()
  const gallery = phone.page.waitForEvent('filechooser')
  await phone.get('v2-register-gallery').tap()
  // Name and type claim a JPEG, but the bytes are plain text, so the refusal has to come from the
  // content.
  await (await gallery).setFiles({ name: 'page.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('no photo at all') })
  await expect(phone.page.getByText('This photo can’t be read')).toBeVisible()
  await choose(phone, 'non_beer', '2', 7)
  // Seven and not eight: the unreadable file has taken no place.
  await expect(phone.get('v2-register-ginti-non_beer')).toHaveText('7/10')
  // Disturbs the sending of the jobs. The list below must still hold every batch once, with none
  // lost and none doubled.
  await standIn.call('POST /standin/fail', { path: JOBS, method: 'POST', cut: true })
  await phone.get('v2-register-bhejo').tap()
  await phone.get('v2-register-bheja').waitFor()
  await phone.killBrowser()
  // The seven pages of the second set go as two jobs, 5 and 2, and the two sets are never mixed in
  // one.
  expect((await heldBy(standIn)).jobs).toEqual([
    [shopId, 'beer', 5],
    [shopId, 'non_beer', 5],
    [shopId, 'non_beer', 2],
  ])

  await phone.open('/')
  await expect.poll(async () => (await heldBy(standIn)).sessions.length, { timeout: patient(60_000) }).toBe(3)
  // The length alone would also be 3 if one session were held twice, so the ids have to differ
  // too.
  expect(new Set((await heldBy(standIn)).sessions).size).toBe(3)
  // Which shop was selected last may be forgotten with the browser.
  await openStock(phone, shopId)
  await expect(phone.page.getByText('Opening stock is under review')).toBeVisible()
  await standIn.call('POST /standin/register', { shop_id: shopId })
  await phone.open('/')
  await phone.get('v2-tab-2').tap()
  await expect(phone.page.locator('[data-testid^="v2-stock-pankti-"]').first()).toBeVisible()
})

road('pages that did not go or could not be read are sent again, and no others', async ({ phone, standIn }) => {
  const shopId = (await standIn.call('GET /standin/world')).shops[6].id
  await phone.signIn(MANAGER)
  await openStock(phone, shopId)
  await phone.get('v2-stock-lagao').tap()
  await choose(phone, 'beer', '1', 5)
  await choose(phone, 'non_beer', '2', 2)
  // Set before anything is sent, so the beer pages reach the server but their job ends as failed.
  await standIn.call('POST /standin/jobs', { path: JOBS, end: 'failed' })
  // The first five go, and then the network is away.
  phone.page.on('response', (answer) => answer.url().endsWith(JOBS) && phone.offline())
  await phone.get('v2-register-bhejo').tap()
  await expect(phone.get('v2-register-galti')).toBeVisible({ timeout: patient(60_000) })
  await expect(phone.page.getByText('Already sent: 5')).toBeVisible()
  // The listener that cuts the network goes with its page. If it lived on, it would also cut off
  // the next sending.
  await phone.killBrowser()

  await phone.open('/')
  await openStock(phone, shopId)
  await phone.get('v2-stock-lagao').tap()
  // Both sets are back after the restart, including the five pages that had already gone.
  await expect(phone.get('v2-register-ginti-beer')).toHaveText('5/5')
  await expect(phone.get('v2-register-ginti-non_beer')).toHaveText('2/10')
  await phone.get('v2-register-bhejo').tap()
  await phone.get('v2-register-bheja').waitFor()
  // Two jobs in all: the beer pages from before the restart, and now the two others. A third would
  // mean that the first five had been sent again.
  expect((await heldBy(standIn)).jobs).toHaveLength(2)
  await phone.get('v2-register-wapas').tap()

  const failed = phone.get('v2-stock-daud-gira')
  await expect(failed).toContainText('1–5')
  await phone.get('v2-stock-phir-bhejo').tap()
  await phone.get('v2-register-bhejo').waitFor()
  // Goes back without sending. The failure must still be there afterwards, or the pages could no
  // longer be sent again.
  await phone.get('v2-register-wapas').tap()
  await expect(failed).toContainText('1–5')
  await phone.get('v2-stock-phir-bhejo').tap()
  await choose(phone, 'beer', '1', 5)
  await phone.get('v2-register-bhejo').tap()
  await phone.get('v2-register-bheja').waitFor()
  await phone.get('v2-register-wapas').tap()
  await expect(failed).toHaveCount(0)
  // One session for the beer pages sent anew and one for the other two. The failed job adds none.
  await expect.poll(async () => (await heldBy(standIn)).sessions.length, { timeout: patient(60_000) }).toBe(2)

  await phone.signIn(ASSISTANT)
  await openStock(phone, shopId)
  await expect(phone.page.getByText('Opening stock is under review')).toBeVisible()
  // The assistant sees how the stock stands, but isn't offered the button that starts a register.
  await expect(phone.get('v2-stock-lagao')).toHaveCount(0)
})

road('a group’s pages go to its shop, whatever shop is selected', async ({ phone, standIn }) => {
  const { shops } = await standIn.call('GET /standin/world')
  await phone.signIn(OWNER)
  await phone.get('v2-tab-2').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get('v2-dukan-jodo').tap()
  await phone.get('v2-dukan-naam').fill('New shop')
  await phone.get('v2-dukan-banao').tap()
  await phone.get('v2-stock-lagao').waitFor()
  // Selects another shop on purpose, so that the group's shop and the selected one differ when the
  // pages are sent.
  await openStock(phone, shops[0].id)
  // The world has to be read again, because the first answer is older than the new shop. The new
  // one stands last in the list.
  const world = await standIn.call('GET /standin/world')
  const shop = world.shops.at(-1)
  // The profile alone isn't enough, since another shop's sales group could be found first.
  const isGroup = (one: { profile: string; shop_id: string }) => one.profile === 'sales' && one.shop_id === shop.id
  const group = world.chat.find(isGroup)
  await phone.open(`/home?group=${group.id}`)
  await phone.get('v2-b1-chal-rahi').tap()
  await choose(phone, 'beer', '1', 1)
  await choose(phone, 'non_beer', '2', 1)
  await phone.get('v2-register-bhejo').tap()
  await phone.get('v2-register-bheja').waitFor()
  // Both jobs carry the new shop, although the first one of the list is still selected.
  expect((await heldBy(standIn)).jobs.map(([shopId]: string[]) => shopId)).toEqual([shop.id, shop.id])
  await phone.get('v2-register-wapas').tap()
  await expect(phone.page.getByText('Under review')).toBeVisible()

  // Later a page comes into the group as any other photo.
  await standIn.call('POST /standin/message', { group_id: group.id, from: OWNER, media: ['person'] })
  const { message } = await standIn.call('POST /standin/notice', { group_id: group.id, key: 'photo_not_sale_sheet' })
  await phone.get(`v2-sorter-register-${message.id}`).tap()
  // The photo from the group is there but belongs to no set yet, so it can't be sent. The tap
  // below puts it into one without opening a file chooser, and the count of 1 shows that the page
  // sent before isn't counted again.
  await expect(phone.get('v2-register-bhejo')).toBeDisabled()
  await phone.get('v2-register-non_beer').tap()
  await expect(phone.get('v2-register-ginti-non_beer')).toHaveText('1/10')
  await phone.get('v2-register-bhejo').tap()
  await phone.get('v2-register-bheja').waitFor()
})
