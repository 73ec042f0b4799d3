/*
 * Checks the start screen: the list of chats, its search and filters, the workspaces beside or
 * below it, and the links that lead into it. Most roads sign in with a certain role and count
 * rows, because the number of rows shows what that role or filter lets through. Chats and sheets
 * open as dialogs above the list, so a road goes back and waits until no dialog is left before it
 * taps the list again. The later roads cover a missing network and a list that must not jump at
 * the start.
 */
import type { Phone } from './Phone.ts'
import { expect, installedRoad as road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, EXECUTIVE, SALESMAN] = ['9000000001', '9000000003', '9000000005', '9000000006'] as const

/**
 * Takes both kinds of row, the shops' chats and the other groups. For the owner these are 7 and
 * 17, together the 24 counted below.
 */
const rows = ({ page }: Phone) => page.locator('[data-testid^="v2-hisaab-"], [data-testid^="v2-group-"]')
const row = (phone: Phone, title: string) => rows(phone).filter({ has: phone.page.getByText(title, { exact: true }) })

interface Held {
  id: string
  profile: string
  name: string
}

/**
 * Breaks with a TypeError when no group has the profile, so it suits only profiles that the world
 * is sure to hold.
 */
async function groupOf(standIn: StandIn, profile: string): Promise<string> {
  const { chat } = await standIn.call('GET /standin/world')
  return chat.find((group: Held) => group.profile === profile).id
}

road('an owner sees each shop with its news, finds what he looks for, and opens it', async ({ phone, standIn }) => {
  // Shown before its shops are known, the list would be sorted anew under the finger.
  await standIn.call('POST /standin/delay', { path: '/api/shops', ms: 2000 })
  await phone.signIn(OWNER)
  await rows(phone).first().waitFor()
  // The text is read once, without the retries of toContainText. The first row ever shown must
  // already be the right one; a retrying check would forgive a list that is sorted anew after the
  // shops arrive.
  expect(await rows(phone).first().innerText()).toContain('Balaji Wines Main Road')
  await expect(rows(phone)).toHaveCount(24)
  await expect(phone.page.locator('[data-testid^="v2-hisaab-"]')).toHaveCount(7)
  await expect(row(phone, 'Balaji Wines Main Road')).toContainText('3')
  await expect(row(phone, 'Balaji Wines Ring Road')).toBeDisabled()

  await phone.get('v2-inbox-scroll').evaluate((list) => list.scrollTo(0, 400))
  await expect(phone.get('v2-inbox-small-title')).toHaveCSS('opacity', '1')
  await phone.get('v2-inbox-scroll').evaluate((list) => list.scrollTo(0, 0))
  await expect(phone.get('v2-inbox-small-title')).toHaveCSS('opacity', '0')

  await phone.get('v2-inbox-search').fill('gate pass')
  await expect(rows(phone)).toHaveCount(1)
  // A search without a match and the unread filter are set together, so that one tap on show-all
  // has to clear both: the 24 rows return and the field is empty.
  await phone.get('v2-inbox-search').fill('nobody')
  await phone.get('inbox-unread').tap()
  await phone.get('inbox-show-all').tap()
  await expect(rows(phone)).toHaveCount(24)
  await expect(phone.get('v2-inbox-search')).toHaveValue('')

  await phone.get('v2-scope-button').tap()
  await phone.page.getByRole('dialog').getByText('Balaji Wines Lake View').tap()
  await expect(rows(phone)).toHaveCount(5)
  await phone.get('v2-scope-button').tap()
  await phone.get('v2-scope-all').tap()
  await expect(rows(phone)).toHaveCount(24)

  // The list was just set back to all shops, yet this workspace takes up the single shop that was
  // chosen last. It works for one shop at a time, hence its sheet has a note and no entry for all.
  await phone.get('v2-tab-2').tap()
  await expect(phone.get('v2-scope-label')).toHaveText('Balaji Wines Lake View')
  await phone.get('v2-scope-button').tap()
  await expect(phone.get('v2-scope-note')).toBeVisible()
  await expect(phone.get('v2-scope-all')).toHaveCount(0)
  await phone.page.goBack()
  await expect(phone.page.getByRole('dialog')).toHaveCount(0)
  await phone.get('v2-tab-0').tap()

  // From the second time on the phone remembers the newest messages, and the sheet is older.
  for (let visit = 1; visit <= 2; visit++) {
    await phone.get('v2-aapke-liye').tap()
    await phone.page.getByRole('dialog').getByText('Balaji Wines Station Road').tap()
    await expect(
      phone.page.getByRole('dialog').getByRole('heading', { name: 'Balaji Wines Station Road' }),
    ).toBeVisible()
    // Being visible would not do here, as an element further down the sheet counts as visible too.
    // The button must be on the screen without scrolling.
    await expect(phone.get('parcha-manzoor')).toBeInViewport()
    await phone.page.goBack()
    await expect(phone.page.getByRole('dialog')).toHaveCount(0)
  }

  // The second of two quick taps comes before the chat is drawn.
  await row(phone, 'Balaji Wines Main Road').evaluate((element: HTMLElement) => {
    // Both clicks run within one call in the page, so nothing can be drawn between them; two taps
    // from outside would leave time for that. If they opened two chats, one dialog would remain
    // after the single step back.
    element.click()
    element.click()
  })
  await phone.get('chat-header-title').first().waitFor()
  await phone.page.goBack()
  await expect(phone.page.getByRole('dialog')).toHaveCount(0)
})

road('each role has its own workspaces, below a wide screen at the thumb, beside it from 900 on', async ({ phone }) => {
  await phone.signIn(SALESMAN)
  await expect(rows(phone)).toHaveCount(2)
  await expect(phone.page.locator('[data-testid^="v2-tab-"]')).toHaveCount(3)
  // 900 is the first width with the workspaces beside the list and an empty pane for the chat; 899
  // further down is the last with the pill at the bottom. The pair pins the border to the pixel.
  await phone.page.setViewportSize({ width: 900, height: 800 })
  await expect(phone.get('workspace-tab-3')).toBeVisible()
  await expect(phone.get('v2-pane-khali')).toBeVisible()
  await expect(phone.get('v2-nav-pill')).toHaveCount(0)
  await row(phone, 'Vikram Rao').tap()
  await expect(row(phone, 'Vikram Rao')).toHaveAttribute('aria-pressed', 'true')
  await phone.page.setViewportSize({ width: 899, height: 800 })
  await expect(phone.get('v2-nav-pill')).toBeVisible()
  await phone.get('v2-inbox-search').tap()
  // The height is halved while the search field has the focus, much as an open keyboard does it.
  // The pill must then make way.
  await phone.page.setViewportSize({ width: 899, height: 400 })
  await expect(phone.get('v2-nav-pill')).toHaveCount(0)

  // Goes back to the size of a phone, so that the missing pill of the next role is due to the role
  // and not to the low window.
  await phone.page.setViewportSize({ width: 390, height: 844 })
  await phone.signOut()
  await phone.signIn(EXECUTIVE)
  await expect(row(phone, 'Balaji Wines Station Road')).toBeVisible()
  await expect(phone.get('v2-nav-pill')).toHaveCount(0)
  await expect(phone.page.getByText('Vikram Rao', { exact: true })).toHaveCount(0)
})

road('what is chosen for a message counts also when the tablet was turned over the question', async ({ phone }) => {
  await phone.page.setViewportSize({ width: 1280, height: 800 })
  await phone.openSales(MANAGER)
  await phone.get('v2-neeche-jao').tap()
  const own = phone.page.locator('[data-testid^="v2-message-surface-"]').filter({ hasText: 'कल 20 पेटी' })
  // The menu opens in the wide layout at 1280 and its action is tapped in the narrow one at 800.
  // Turning crosses the border at 900, and the menu must still know which message it was opened
  // for.
  await own.click({ button: 'right' })
  await phone.get('v2-message-info-action').waitFor()
  await phone.page.setViewportSize({ width: 800, height: 1280 })
  await phone.get('v2-message-info-action').tap()
  await expect(phone.get('message-info-back')).toBeVisible()
})

road('links open their place, also on an open home, and wrong ones say so', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  const sales = await groupOf(standIn, 'sales')
  const { daily_sales } = await standIn.call('GET /standin/world')
  const asked: string[] = []
  // Collects paths without their query. It starts after signing in and goes on for the whole road,
  // which is why the list is emptied before the wrong links.
  phone.page.on('request', (request) => asked.push(new URL(request.url()).pathname))
  const opened = phone.page.getByRole('dialog').getByRole('heading', { name: 'Balaji Wines Main Road' })
  for (const link of [`group=${sales}`, `record=${daily_sales[0].id}`]) {
    await phone.open(`/home?${link}`)
    await expect(opened).toBeVisible()
  }
  await phone.open('/home?tab=stock')
  await expect(phone.get('v2-tab-2')).toHaveAttribute('aria-pressed', 'true')

  asked.length = 0
  await phone.open('/home?record=12')
  await expect(phone.page.getByText('This sale could not be opened.')).toBeVisible()
  // The malformed record id has to be refused in the app itself, with no call for it. The message
  // is awaited first, so the app has already decided when the paths are looked at.
  expect(asked.filter((path) => path.startsWith('/api/sales/daily-sales/'))).toEqual([])
  // This id has the right form but belongs to no group. The message must leave the list usable
  // behind it.
  await phone.open('/home?group=9f1b2c3d-0000-0000-0000-00000000000a')
  await expect(phone.page.getByText(/This chat wasn’t found/)).toBeVisible()
  await expect(row(phone, 'Balaji Wines Main Road')).toBeVisible()
})

road('a salesman writes to a colleague whom he knows, and it is always the same chat', async ({ phone, standIn }) => {
  await phone.signIn(SALESMAN)
  // Only the first loading of the directory fails, so the first call of find goes by way of the
  // retry button and the later ones normally do not.
  await standIn.call('POST /standin/fail', { path: '/api/chat/directory', times: 1, status: 404 })
  const find = async (text: string) => {
    await phone.get('v2-new-chat').tap()
    const retry = phone.get('v2-new-chat-retry')
    const people = phone.page.locator('[data-testid^="v2-new-chat-person-"]')
    // isVisible answers at once without waiting. Unless either the button or a person has appeared
    // before, it would say no too early and the retry would be skipped.
    await expect(retry.or(people.first())).toBeVisible()
    if (await retry.isVisible()) await retry.tap()
    // The full list is awaited before searching, so that a small count afterwards comes from the
    // search and not from a list still loading.
    await expect(people).toHaveCount(9)
    await phone.get('v2-new-chat-search').fill(text)
    return people
  }
  // A piece of a number finds nobody, while the whole number below does, even with country code
  // and spaces.
  const nobody = await find('00007')
  await expect(nobody).toHaveCount(0)
  await phone.page.goBack()
  await expect(phone.page.getByRole('dialog')).toHaveCount(0)
  for (const text of ['imran', '+91 90000 00007']) {
    const people = await find(text)
    await expect(people).toHaveCount(1)
    await people.tap()
    await expect(phone.page.getByRole('dialog').getByRole('heading', { name: 'Imran Shaikh' })).toBeVisible()
    await phone.page.goBack()
    await expect(phone.page.getByRole('dialog')).toHaveCount(0)
    // Checked after both rounds. If the search by number had begun a second chat with the same
    // person, two rows would stand here.
    await expect(row(phone, 'Imran Shaikh')).toHaveCount(1)
  }
})

road(
  'without a network the list stays, and one that is missing comes by itself with the network',
  async ({ phone }) => {
    await phone.signIn(MANAGER)
    await expect(phone.get('v2-nakad-maang-patti')).toContainText('1 person')
    // Without a service worker in charge the page could not be opened offline at all. void keeps
    // the registration from being returned, as it cannot be passed out of the page in a useful
    // form.
    await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
    await phone.offline()
    await phone.open()
    await expect(phone.get('v2-inbox-retry')).toBeVisible()
    await expect(phone.page.getByRole('alert')).toContainText('No internet')
    // The retry button is left alone on purpose: it must vanish and the list must appear by
    // themselves.
    await phone.offline(false)
    await expect(phone.get('v2-inbox-retry')).toHaveCount(0)
    await expect(row(phone, 'Balaji Wines Main Road')).toContainText('Vikram Rao')
    await expect(phone.get('v2-aapke-liye')).toBeVisible()

    // Now the list has been loaded before the network goes. The retry notice may show, but the
    // rows must stay with their content.
    await phone.offline()
    await row(phone, 'Balaji Wines Main Road').tap()
    await phone.page.goBack()
    await expect(phone.get('v2-inbox-retry')).toBeVisible()
    await expect(row(phone, 'Balaji Wines Main Road')).toContainText('Vikram Rao')
  },
)

road('from the second start on the list stands where it will stay', async ({ phone }) => {
  await phone.signIn(OWNER)
  await expect(phone.get('v2-shuruat')).toBeVisible()
  // Until the cards have found their place, and that is remembered.
  await phone.page.waitForTimeout(3000)
  // An init script runs in pages loaded after this, ahead of their own scripts, so it watches the
  // next start from its beginning. It looks in every animation frame and notes the rounded top of
  // the first shop; the set grows only when that row has moved by a pixel or more.
  await phone.page.addInitScript(() => {
    const places = new Set<number>()
    Object.assign(globalThis, { places })
    const look = () => {
      const first = document.querySelector('[data-testid^="v2-hisaab-"]')
      if (first) places.add(Math.round(first.getBoundingClientRect().top))
      requestAnimationFrame(look)
    }
    look()
  })
  // A slower start stretches a brief jump over more frames, so that it is less easily missed.
  await phone.slowDown(6)
  await phone.open()
  await expect(phone.get('v2-shuruat')).toBeVisible()
  await phone.page.waitForTimeout(3000)
  // Exactly one place means that the row was seen and never moved. No place at all fails too. The
  // set is spread into an array because it has to pass out of the page.
  expect(await phone.page.evaluate(() => [...(globalThis as unknown as { places: Set<number> }).places])).toHaveLength(
    1,
  )
})
