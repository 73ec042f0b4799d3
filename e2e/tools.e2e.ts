/*
 * Opens the tools behind the settings as each role, in another language, for a chosen shop and
 * without a network. The list of tools is one dialog and an opened tool a second one above it, so
 * the roads count open dialogs to know where they are: two inside a tool, one back in the list.
 * Tools are mostly read from the page instead of being named here, so a new one is covered without
 * a change. Helpers given to evaluate run in the browser and can use nothing from this module but
 * what is passed in.
 */
import type { Phone } from './Phone.ts'
import { expect, installedRoad, road } from './road.ts'

const ROLES = {
  owner: '9000000001',
  admin: '9000000002',
  manager: '9000000003',
  'assistant manager': '9000000004',
  executive: '9000000005',
  salesman: '9000000006',
}

/**
 * The last open dialog in the document, which is the tool when one is open and otherwise the list.
 * The locator is looked up anew at each use.
 */
const top = ({ page }: Phone) => page.locator('dialog[open]').last()

async function openTools({ get }: Phone) {
  await get('v2-setting-kholo').tap()
  await get('v2-setting-tools').tap()
  // Callers read the rows straight away, so the list has to be drawn first.
  await get('tool-help').waitFor()
}

road('every tool opens for whom it is, and leads back to the list', async ({ newPhone }) => {
  // Runs for all roles at the same time, each on a phone of its own, and gives back how many tools
  // the role was shown.
  const tryAll = async ([role, number]: [string, string]) => {
    const phone = await newPhone()
    const { page, get } = phone
    await phone.signIn(number)
    await openTools(phone)
    const tools = await page
      .locator('[data-testid^="tool-"]')
      .evaluateAll((rows) => rows.map((row) => row.dataset.testid!))
    for (const tool of tools) {
      await get(tool).tap()
      // The text beside the locator names tool and role in a failure, which the bare count would
      // not.
      await expect(page.locator('dialog[open]'), `${tool}, ${role}`).toHaveCount(2)
      await expect(top(phone).locator('h1').first(), `${tool}, ${role}`).not.toBeEmpty()
      await page.goBack()
      await expect(page.locator('dialog[open]'), `back from ${tool}, ${role}`).toHaveCount(1)
    }
    return tools.length
  }
  // An empty list would pass the loop without a single check. So even the role with the fewest
  // tools needs at least 11.
  expect(Math.min(...(await Promise.all(Object.entries(ROLES).map(tryAll))))).toBeGreaterThan(10)
})

/** Until it is loaded anew, the page keeps what the server answers, and counts the calls that are under way. */
function keepAnswers(): void {
  // The real fetch is taken hold of first; the replacement below would otherwise call itself.
  const { fetch } = window
  const heard = { calls: 0, answers: '' }
  Object.assign(window, { heard })
  window.fetch = async (...call) => {
    heard.calls++
    try {
      const answer = await fetch(...call)
      // A body can be read only once, so a clone is read and the app gets the answer intact. It
      // gets it only after the text is kept, so nothing shown can be ahead of the record.
      const text = await answer.clone().text()
      heard.answers += text
      return answer
    } finally {
      // Counted down after a failed call too, or whoever waits for 0 would wait in vain.
      heard.calls--
    }
  }
}

const heard = <What extends 'calls' | 'answers'>({ page }: Phone, what: What) =>
  page.evaluate((what) => (window as unknown as { heard: { calls: number; answers: string } }).heard[what], what)

/** The lines of the open page, with the hints in its fields. */
async function linesOf(phone: Phone): Promise<string[]> {
  // While calls are under way the page may still lack part of its text, and untranslated lines
  // would slip through.
  await expect.poll(() => heard(phone, 'calls')).toBe(0)
  // Hints are attributes and don't appear in innerText.
  const hints = await top(phone)
    .locator('[placeholder]')
    .evaluateAll((fields) => fields.map((field) => field.getAttribute('placeholder')))
  return [await top(phone).innerText(), ...hints].join('\n').split('\n')
}

road('every tool speaks the language that was chosen', async ({ phone }) => {
  const { page, get } = phone
  await phone.signIn(ROLES.manager)
  await get('v2-setting-kholo').tap()
  await get('v2-setting-bhasha').tap()
  await get('v2-bhasha-te').tap()
  await expect(get('v2-tab-0')).toHaveText('చాట్')
  await phone.open()
  // After the reload, which would undo the replaced fetch, and before the tools are opened, so
  // that their answers are all on record.
  await page.evaluate(keepAnswers)
  await openTools(phone)
  const lines: [tool: string, line: string][] = []
  for (const row of await page.locator('[data-testid^="tool-"]').all()) {
    const tool = (await row.getAttribute('data-testid'))!
    await row.tap()
    await expect(page.locator('dialog[open]')).toHaveCount(2)
    await expect(top(phone).locator('h1').first()).not.toBeEmpty()
    for (const line of await linesOf(phone)) lines.push([tool, line.trim()])
    await page.goBack()
    await expect(page.locator('dialog[open]')).toHaveCount(1)
  }
  // Names of goods and people, what somebody wrote, and the server's own words stay as they are.
  const answers = (await heard(phone, 'answers')).replaceAll('_', ' ')
  const isEnglish = (line: string) => (line.match(/(?<![\w.@-])[a-z]{2,}(?![\w.@-])/g)?.length ?? 0) > 1
  // A line is excused only if it stands whole in some answer. Underscores were turned into blanks
  // there, so a value such as "half_full" covers a line "half full".
  expect(lines.filter(([, line]) => isEnglish(line) && !answers.includes(line))).toEqual([])
})

road('an owner who sees all shops says in the list on which one the tools work', async ({ phone }) => {
  const { page, get } = phone
  await phone.signIn(ROLES.owner)
  await openTools(phone)
  // The shop is chosen once in the list, and each tool opened afterwards must name it in its
  // header.
  await get('tools-shop').tap()
  await top(phone).getByRole('button', { name: 'Balaji Wines Station Road' }).tap()
  await expect(get('tools-shop')).toContainText('Station Road')
  for (const tool of ['received', 'sale', 'products', 'brands', 'corrections', 'month', 'tips']) {
    await get(`tool-${tool}`).tap()
    await expect(top(phone).locator('header')).toContainText('Balaji Wines Station Road')
    await page.goBack()
    await expect(page.locator('dialog[open]')).toHaveCount(1)
  }
  await get('tools-search').fill('bill')
  await expect(page.locator('[data-testid^="tool-"]')).toHaveText([/Type a supplier's bill/, /Goods received/])
})

/** Which of these words stand in files that the phone has kept. */
const kept = ({ page }: Phone, words: readonly string[]) =>
  page.evaluate(async (words) => {
    // Reads every file in every cache of the page, whatever the cache is called, and returns the
    // words found in the order they were asked for.
    const caches = await Promise.all((await window.caches.keys()).map((name) => window.caches.open(name)))
    const files = await Promise.all(caches.map(async (cache) => cache.matchAll()))
    const texts = await Promise.all(files.flat().map((file) => file.text()))
    return words.filter((word) => texts.some((text) => text.includes(word)))
  }, words)

installedRoad(
  'a phone keeps only the tools that were opened, and says of others that they need the network',
  async ({ phone }) => {
    const { page, get } = phone
    const pages = ['Tips Management', 'Change Password', 'Theft Detection']
    await phone.signIn(ROLES.owner)
    await page.evaluate(async () => void (await navigator.serviceWorker.ready))
    // The list itself is kept from the start, but none of the tool pages before somebody opens
    // one.
    expect(await kept(phone, ['More tools', ...pages])).toEqual(['More tools'])

    await openTools(phone)
    await get('tool-tips').tap()
    await expect(page.getByRole('heading', { name: 'Tips Management' })).toBeVisible()
    await phone.offline()
    // Started anew without a network, so the app and the tool come from what the phone has kept.
    await phone.open()
    await openTools(phone)
    await get('tool-tips').tap()
    await expect(page.getByRole('heading', { name: 'Tips Management' })).toBeVisible()
    await page.goBack()
    await get('tool-password').tap()
    await expect(top(phone).getByRole('alert')).toContainText('Check your connection')
    // Neither the failed attempt on the password page nor the page that was never opened has left
    // anything behind.
    expect(await kept(phone, pages)).toEqual(['Tips Management'])
  },
)
