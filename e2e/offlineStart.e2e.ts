/*
 * Starts the app without a network and checks what it still shows and what it sends later. Each
 * road first visits screens online, so that the phone has something to keep, and then takes the
 * network away or blocks the calls. Whatever still appears must come from the phone itself. Two of
 * the roads go on to sign in another person, who must not see anything kept for the one before.
 */
import { drawRegisterPage } from '../backend/media/drawRegisterPage.ts'
import type { Phone } from './Phone.ts'
import { expect, installedRoad as road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, ADMIN, MANAGER, SALESMAN] = ['9000000001', '9000000002', '9000000003', '9000000006'] as const

interface Held {
  messages: { body: string; attachments: object[] }[]
}

const row = ({ page }: Phone, title: string) =>
  page.locator('[data-testid^="v2-hisaab-"], [data-testid^="v2-group-"]').filter({ hasText: title }).first()
const chat = (phone: Phone) => phone.get('v2-chat-suchi')

/**
 * Gives one number for each message with these words, namely its count of attachments. So [] means
 * not arrived, [0] once without a photo, [1] once with one photo, and [0, 0] would be a message
 * sent twice.
 */
async function arrived(standIn: StandIn, body: string): Promise<number[]> {
  const { chat } = await standIn.call('GET /standin/world')
  return (chat as Held[]).flatMap(({ messages }) =>
    messages.filter((message) => message.body === body).map(({ attachments }) => attachments.length),
  )
}

road(
  'after a start without a network every chat opens, and what is written and photographed goes later, once',
  async ({ phone, standIn }) => {
    await phone.signIn(MANAGER)
    await expect(row(phone, 'Suresh Yadav')).toBeVisible()
    // A start without a network needs an active service worker to answer for the page. `void`
    // keeps the registration from being handed back to the test.
    await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
    // Read while online, to be compared with the same row after the offline start.
    const words = await row(phone, 'Balaji Wines Lake View').innerText()
    // Leaving the app first makes the later `open` a real start and not a page that was still
    // standing.
    await phone.open('about:blank')
    await phone.offline()
    await phone.open()
    await expect(row(phone, 'Balaji Wines Lake View')).toHaveText(words, { useInnerText: true })
    await row(phone, 'Suresh Yadav').tap()
    // It was never opened before.
    await expect(phone.get('v2-chat-missing')).toBeVisible()
    await phone.get('v2-likhiye').fill('written in the dark')
    await phone.get('v2-bhejo').tap()
    await expect(chat(phone).getByText('written in the dark')).toBeVisible()

    await phone.get('v2-photo').tap()
    // The wait begins before the tap, as the event could otherwise pass unnoticed.
    const gallery = phone.page.waitForEvent('filechooser')
    await phone.get('v2-srot-gallery').tap()
    const photo = Buffer.from(await drawRegisterPage('A page', { longSide: 900 }).bytes())
    await (await gallery).setFiles({ name: 'page.jpg', mimeType: 'image/jpeg', buffer: photo })
    await phone.get('preview-caption').fill('photographed in the dark')
    await phone.get('preview-bhejo').tap()
    await expect(chat(phone).locator('[data-testid^="photo-delivery-"]')).toBeVisible()
    await phone.offline(false)
    // The poll ends at exactly one message, so the text must not have joined with the photo, which
    // is looked for separately below.
    await expect.poll(() => arrived(standIn, 'written in the dark')).toEqual([0])
    await expect.poll(() => arrived(standIn, 'photographed in the dark')).toEqual([1])
  },
)

road('nothing of one person’s list is left for the next, who gets no list either', async ({ phone }) => {
  await phone.signIn(MANAGER)
  await phone.signOut()
  // With the lists cut off, any row the next person sees could only be left over on the phone.
  await phone.page.route(/api\/(chat|shops)/, (call) => call.abort())
  await phone.signIn(SALESMAN)
  // The retry button shows that loading has ended in failure. Without this wait the count of zero
  // would also hold while the list is still loading.
  await expect(phone.get('v2-inbox-retry')).toBeVisible()
  await expect(phone.page.locator('[data-testid^="v2-hisaab-"], [data-testid^="v2-group-"]')).toHaveCount(0)
})

road('figures that were seen come back without a network, with their age and for nobody else', async ({ phone }) => {
  await phone.signIn(OWNER)
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.get('v2-tab-1').tap()
  await expect(phone.get('v2-aaj-kul-jod')).toHaveText('₹78,740')
  // A function, so that the row is looked up on the page of the moment, also after the browser was
  // killed.
  const shop = () => phone.page.getByRole('listitem').filter({ hasText: 'Balaji Wines Main Road' })
  // The shop's sales and the supplier are opened once while online, because they are to be opened
  // again later without a network.
  await shop().tap()
  await expect(phone.get('sales-list')).toBeVisible()
  await phone.get('sales-back').tap()
  await phone.get('v2-setting-kholo').tap()
  await phone.page.getByText('Godown and suppliers').tap()
  await phone.get('v2-godam-scroll').getByText('Deccan Beverages').tap()
  await expect(phone.get('v2-supd-baaki')).toContainText('₹8,42,350')
  // Both must be stored before the kill: 39370 is the figure that comes back below as ₹39,370.
  await phone.remembers('39370')
  await phone.remembers('B-11')
  await phone.offline()
  await phone.killBrowser()
  // Set once more for the browser that follows the killed one, before the app opens in it.
  await phone.offline()
  await phone.open()
  await phone.get('v2-tab-1').tap()
  await expect(shop()).toContainText('₹39,370')
  await expect(phone.get('today-age')).toContainText('Not refreshed since')
  // The total of ₹78,740 seen online is not shown over kept figures, though the shop's own figure
  // is.
  await expect(phone.get('v2-aaj-kul-jod')).toHaveCount(0)
  await phone.screenshot('kept-today')
  await shop().tap()
  await expect(phone.get('sales-list')).toBeVisible()
  await phone.screenshot('kept-drill')
  await phone.get('sales-back').tap()
  // This choice was not opened while online, so an error must stand there and not the figures of
  // another choice.
  await phone.get('v2-bikri-chip-saat').tap()
  await expect(shop()).toContainText("Couldn't load sales figures")

  await phone.get('v2-setting-kholo').tap()
  await phone.page.getByText('Godown and suppliers').tap()
  await phone.get('v2-godam-scroll').getByText('Deccan Beverages').tap()
  await expect(phone.get('v2-supd-baaki')).toContainText('₹8,42,350')
  await expect(phone.page.getByText('Not refreshed since').first()).toBeVisible()
  await phone.screenshot('kept-supplier')

  await phone.offline(false)
  await phone.open('/')
  await phone.signOut()
  // The next person's sales calls fail, so a figure in place of the error would be the owner's.
  await phone.page.route(/api\/sales/, (call) => call.abort())
  await phone.signIn(ADMIN)
  await phone.get('v2-tab-1').tap()
  await expect(shop()).toContainText("Couldn't load sales figures")
})
