import type { Bench } from './Bench.ts'

/** In Telugu: its letters take the most room of all languages. */
export default async function login(bench: Bench): Promise<void> {
  const { page, open } = await bench.newPhone()
  await open()
  await page.evaluate(() => localStorage.setItem('language', 'te'))
  await page.addInitScript(noteLogin)
  await open()
  const needed = await page.waitForFunction(() => window.neededForLogin).then((files) => files.jsonValue())
  bench.figure({
    what: 'JavaScript with its texts to the login, as served',
    value: await bench.weigh(needed?.filter((url) => url.endsWith('.js')) ?? []),
    unit: 'kB',
    atMost: 100,
  })
}

declare global {
  interface Window {
    neededForLogin?: string[]
  }
}

/** Runs in the page: the rest of the app begins to load in the moment in which the login appears. */
function noteLogin() {
  const watcher = new MutationObserver(() => {
    if (!document.querySelector('html[lang=te] [data-testid=v2-bhasha-te]')) return
    watcher.disconnect()
    window.neededForLogin = performance.getEntriesByType('resource').map(({ name }) => name)
  })
  watcher.observe(document, { subtree: true, childList: true })
}
