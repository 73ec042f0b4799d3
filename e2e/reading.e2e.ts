import type { Locator } from 'playwright'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const

interface Told {
  message: { id: string }
}

async function salesGroup(standIn: StandIn): Promise<string> {
  const { chat } = await standIn.call('GET /standin/world')
  return chat.find(({ profile }: { profile: string }) => profile === 'sales').id
}

/**
 * Swipes by raw touch events over the DevTools protocol, which ties it to Chromium. The finger
 * starts 20 pixels inside the right edge and 12 below the top, and a larger step lies further
 * left: with x 100 and width 200 it goes from 280 to 215. The message must be visible, or there is
 * no box to take apart.
 */
async function pullLeft({ page }: Phone, message: Locator) {
  const { x, y, width } = (await message.boundingBox())!
  const browser = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...by: number[]) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: by.map((by) => ({ x: x + width - 20 - by, y: y + 12 })),
    })
  await touch('touchStart', 0)
  for (const by of [10, 20, 35, 50, 65]) await touch('touchMove', by)
  // Called without a distance, so the list of touch points is empty, as the protocol demands for
  // the end of a touch.
  await touch('touchEnd')
}

const surface = (phone: Phone, id: string) => phone.get(`v2-message-surface-${id}`)

road(
  'he stands where he stopped reading, keeps his place, and has read what he has seen',
  async ({ phone, standIn }) => {
    const group_id = await salesGroup(standIn)
    await phone.openSales(MANAGER)
    await expect(phone.get('v2-unread-divider')).toHaveText('120 unread messages')
    await expect(phone.get('v2-unread-divider')).toBeInViewport()
    const top = () => phone.get('v2-unread-divider').evaluate((line) => Math.round(line.getBoundingClientRect().top))
    const before = await top()
    await standIn.call('POST /standin/message', { group_id, from: SALESMAN, body: 'Just now' })
    await expect(phone.get('v2-naye-sandesh')).toHaveText('1')
    // The counter has already shown the new message, so the list has taken it in by the time the
    // line is measured again. Rounded positions may differ by one pixel, not by two.
    expect(Math.abs((await top()) - before)).toBeLessThan(2)
    await phone.get('v2-neeche-jao').tap()
    await expect(phone.page.getByText('Just now', { exact: true })).toBeInViewport()
    await expect(phone.get('v2-neeche-jao')).toHaveCount(0)

    await phone.page.goBack()
    // The chat has to be closed before more messages are sent, since those that reach an open one
    // could count as read at once.
    await expect(phone.get('v2-chat-suchi')).toHaveCount(0)
    // More than the first page holds, in a group that the phone remembers as read.
    for (let n = 1; n <= 60; n++)
      await standIn.call('POST /standin/message', { group_id, from: SALESMAN, body: `n${n}` })
    await phone.openSales()
    // The first 120 and the single message after them were read by going to the bottom. Had they
    // not been, this would say 181.
    await expect(phone.get('v2-unread-divider')).toHaveText('60 unread messages')
    // The exact match is needed: n1 is also the beginning of n10 to n19.
    await expect(phone.page.getByText('n1', { exact: true })).toBeInViewport()
    await phone.get('v2-neeche-jao').tap()
    await expect(phone.page.getByText('n60', { exact: true })).toBeInViewport()
    await expect(phone.get('v2-neeche-jao')).toHaveCount(0)

    await phone.page.goBack()
    await expect(phone.get('v2-chat-suchi')).toHaveCount(0)
    await phone.offline()
    await phone.openSales()
    // Without a network the chat opens from what the phone holds. Everything in it has been read,
    // so it stands at the newest message and has no divider.
    await expect(phone.page.getByText('n60', { exact: true })).toBeInViewport()
    await expect(phone.get('v2-unread-divider')).toHaveCount(0)
  },
)

road(
  'what he reads stays when the first unread message is found late, and a button leads there',
  async ({ phone, standIn }) => {
    const group_id = await salesGroup(standIn)
    // With those of the demo more than one answer holds.
    for (let n = 1; n <= 100; n++)
      await standIn.call('POST /standin/message', { group_id, from: SALESMAN, body: `n${n}` })
    // Holds back the older messages for 2.5 seconds, so the newest are on the screen while the
    // first unread one is still unknown. It has to be set before the chat is opened.
    await standIn.call('POST /standin/delay', { path: `/api/chat/groups/${group_id}/messages?before`, ms: 2500 })
    await phone.openSales(MANAGER)
    const newest = phone.page.getByText('n100', { exact: true })
    await expect(newest).toBeInViewport()
    await expect(phone.get('v2-unread-above')).toBeVisible()
    // Asked a second time on purpose: the button appears when the first unread message is found,
    // and the list must not have jumped there by itself.
    await expect(newest).toBeInViewport()
    await phone.get('v2-unread-above').tap()
    // The 120 of the demo and the 100 sent above.
    await expect(phone.get('v2-unread-divider')).toHaveText('220 unread messages')
    await expect(phone.get('v2-unread-divider')).toBeInViewport()
    await expect(phone.get('v2-unread-above')).toHaveCount(0)
  },
)

road(
  'a notice is said in his language, a spoilt one says nothing half, and both show what was posted',
  async ({ phone, standIn }) => {
    const group_id = await salesGroup(standIn)
    await phone.openSales(OWNER)
    await expect(phone.get('v2-unread-divider')).toBeVisible()
    // Returns the id of the new message, by which surface finds this notice among all others.
    const post = async (key: string, params = {}): Promise<string> =>
      ((await standIn.call('POST /standin/notice', { group_id, key, params, actor: 'Parkhi' })) as Told).message.id
    const whole = await post('sale_posted')
    await expect(surface(phone, whole)).toContainText('64 items · 214 bottles · ₹41,250.50')
    // Page number 0 spoils the details. The notice then says that they are incomplete instead of
    // showing a part of them, and the posted text can still be unfolded.
    const spoilt = await post('sale_pages_missing', { missing_pages: [{ page_no: 0 }] })
    await expect(surface(phone, spoilt)).toContainText('Message details are incomplete')
    await surface(phone, spoilt).locator('summary').tap()
    await expect(phone.get(`v2-original-${spoilt}`)).toHaveText('Do panne baaki hain')

    const report = await post('daily_declaration_recorded')
    await expect(surface(phone, report).locator('[data-testid^="v2-hisaab-card-"]').first()).toContainText('₹27,450')
    // The same key as the report above with one field more. This is enough to lose the cards, and
    // a plain line with the version takes their place.
    const odd = await post('daily_declaration_recorded', { new_field: 1 })
    await expect(surface(phone, odd)).toContainText('Sent · version 1')
    await expect(surface(phone, odd).locator('[data-testid^="v2-hisaab-card-"]')).toHaveCount(0)
  },
)

road('a message has its menu, and tells by itself when somebody has read it', async ({ phone, newPhone }) => {
  await phone.openSales(MANAGER)
  await phone.get('v2-neeche-jao').tap()
  const own = phone.page.locator('[data-testid^="v2-message-surface-"]').filter({ hasText: 'कल 20 पेटी' })
  await own.click({ button: 'right' })
  await expect(phone.get('v2-message-menu')).toBeVisible()
  await phone.page.goBack()
  await expect(phone.get('v2-message-menu')).toHaveCount(0)
  await own.locator('[data-testid^="v2-tick-"]').tap()
  const read = phone.get('message-info-read-heading')
  await expect(read).toContainText('0')

  const owner = await newPhone()
  await owner.openSales(OWNER)
  // Nothing is touched on the first phone while the owner opens the group, so the count in its
  // open sheet has to change by itself.
  await expect(read).toContainText('1')

  await phone.page.goBack()
  // The sheet that goes away shows the message, too.
  await expect(own).toHaveCount(1)
  // The swipe leads to the same sheet as the tap on the tick did.
  await pullLeft(phone, own)
  await expect(read).toContainText('1')
})

road('a photo of an album opens itself, a paper is saved under its Hindi name, a text is copied', async ({ phone }) => {
  await phone.openSales(MANAGER)
  await phone.get('v2-neeche-jao').tap()
  const own = phone.page.locator('[data-testid^="v2-message-surface-"]').filter({ hasText: 'कल 20 पेटी' })
  await phone.page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await own.click({ button: 'right' })
  await phone.get('v2-copy-action').tap()
  await expect(phone.page.getByText('Copied')).toBeVisible()
  expect(await phone.page.evaluate(() => navigator.clipboard.readText())).toBe('ठीक है, कल 20 पेटी और आएगी')
  // Makes every later copy in this page fail until it is loaded anew, so the copy that succeeds
  // has to come first.
  await phone.page.evaluate(() => Object.assign(navigator.clipboard, { writeText: () => Promise.reject() }))
  await own.click({ button: 'right' })
  await phone.get('v2-copy-action').tap()
  await expect(phone.page.getByText("Couldn't copy")).toBeVisible()

  const paper = phone.page.locator('[data-testid^="v2-file-card-"]').filter({ hasText: 'दैनिक' })
  await phone.scrollTo(paper, -500)
  // A phone would show its share sheet, which nobody can tap here.
  await phone.page.evaluate(() => Object.assign(navigator, { canShare: () => false }))
  const saved = phone.page.waitForEvent('download')
  await paper.locator('[data-testid^="v2-file-actions-"]').tap()
  await phone.page.locator('[data-testid^="v2-file-download-"]').tap()
  expect((await saved).suggestedFilename()).toBe('दैनिक_बिक्री.pdf')

  const album = phone.page.getByTestId('album-bubble').filter({ hasText: '+4' })
  await phone.scrollTo(album, -500)
  const opened: number[] = []
  // The viewer's numbers need not begin with this album, so no fixed number is expected. What
  // counts is the distance: if tile 0 opens image 5, tile 2 must open image 7.
  for (const tile of [0, 2]) {
    await album.getByTestId(`album-tile-${tile}`).tap()
    const place = phone.get('v2-photo-viewer').locator('header')
    await expect(place).toContainText(/Image \d+ of/)
    opened.push(Number(/Image (\d+)/.exec(await place.innerText())![1]))
    await phone.page.goBack()
    await expect(phone.get('v2-photo-viewer')).toHaveCount(0)
  }
  expect(opened[1]! - opened[0]!).toBe(2)
})

road('what the server refuses says so, and goes again or goes away', async ({ phone, standIn }) => {
  const group_id = await salesGroup(standIn)
  await phone.openSales(MANAGER)
  const failed = phone.page.locator('[data-testid^="v2-nahi-gaya-"]')
  // Prepares one refusal with status 422 before it sends. That refusal is used up by the first
  // try, so sending the same text again goes through.
  const write = async (text: string) => {
    const path = `/api/chat/groups/${group_id}/messages`
    await standIn.call('POST /standin/fail', { path, method: 'POST', times: 1, status: 422 })
    await phone.get('v2-likhiye').fill(text)
    await phone.get('v2-bhejo').tap()
    await expect(failed).toContainText('Not sent')
  }
  await write('refused once')
  await phone.page.locator('[data-testid^="v2-phir-bhejo-"]').tap()
  await expect(failed).toHaveCount(0)
  await write('refused for good')
  await phone.page.locator('[data-testid^="v2-hatao-"]').tap()
  await expect(phone.page.getByText('refused for good')).toHaveCount(0)
  const { chat } = await standIn.call('GET /standin/world')
  const { messages } = chat.find(({ id }: { id: string }) => id === group_id)
  // The whole list is compared: the text that was sent again arrived once, and the removed one
  // never did.
  expect(messages.map(({ body }: { body: string }) => body)).toEqual(['refused once'])
})

road('nothing of the group stays when he signs out in another window', async ({ phone }) => {
  await phone.openSales(MANAGER)
  await expect(phone.get('v2-unread-divider')).toBeVisible()
  // The sign-out happens in another window, and this page has to drop its messages without being
  // touched or reloaded.
  await phone.signOutElsewhere()
  await expect(phone.page.locator('article')).toHaveCount(0)
})
