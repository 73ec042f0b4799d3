import { type Bench, median } from './Bench.ts'

const OWNER = '9000000001'
const TIMES = 5

/** What has to come before an owner sees his chats, and how long they take once the app is on the phone. */
export default async function home(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn(OWNER)
  const { page } = phone
  const seen = () => page.locator('[data-testid^="v2-hisaab-"]').first().waitFor()
  await seen()
  await page.evaluate(async () => void (await navigator.serviceWorker.ready))

  await page.addInitScript(noteChats)
  await phone.open()
  await seen()
  const files = await page.evaluate(() => window.chatsSeen!.files)
  const scripts = await bench.weigh(files.filter((url) => url.endsWith('.js')))
  bench.figure({
    what: 'JavaScript with its texts to a usable home, as served',
    value: scripts,
    unit: 'kB',
    atMost: 150,
  })

  for (const [slowed, atMost] of [
    [1, 50],
    [6, 200],
  ] as const) {
    await phone.slowDown(slowed)
    const times: number[] = []
    for (let run = 0; run < TIMES; run++) {
      await phone.open()
      await seen()
      times.push(await page.evaluate(() => window.chatsSeen!.ms))
    }
    const what = 'The home opened again, from the splash to the list of chats'
    bench.figure({ what, value: Math.round(median(times)), unit: 'ms', atMost, slowed })
  }
}

declare global {
  interface Window {
    chatsSeen?: { ms: number; files: string[] }
  }
}

/** Runs in the page: the address changes when the splash goes. A chat counts with its last words. */
function noteChats() {
  let left = 0
  const watcher = new MutationObserver(() => {
    if (location.pathname === '/home') left ||= performance.now()
    const isThere = [...document.querySelectorAll('[data-testid^="v2-hisaab-"]')].some((row) =>
      /Vikram/.test(`${row.textContent}`),
    )
    if (!isThere) return
    watcher.disconnect()
    const drawn = performance.now()
    const note = () => {
      const files = performance
        .getEntriesByType('resource')
        .flatMap((file) => (file.startTime < drawn ? file.name : []))
      window.chatsSeen = { ms: performance.now() - left, files }
    }
    // The first task after the frame that draws them, before all that has been put off until then.
    requestAnimationFrame(() => void scheduler.postTask(note, { priority: 'user-blocking' }))
  })
  watcher.observe(document, { subtree: true, childList: true, characterData: true })
}
