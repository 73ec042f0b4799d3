import { gzipSync } from 'node:zlib'
import type { Response } from 'playwright'
import { expect } from 'playwright/test'
import type { Bench } from './Bench.ts'

/** In Telugu: its letters take the most room of all languages. */
export default async function login(bench: Bench): Promise<void> {
  const { page, open } = await bench.newPhone()
  await open()
  await page.evaluate(() => localStorage.setItem('language', 'te'))
  const scripts: Response[] = []
  page.on('response', (answer) => {
    const isScript = answer.headers()['content-type']?.includes('javascript')
    if (isScript && !answer.request().serviceWorker()) scripts.push(answer)
  })
  await page.addInitScript(noteLogin)
  await open()
  const figure = async (what: string, loaded: readonly Response[], atMost: number) => {
    const bodies = await Promise.all(loaded.map((script) => script.body()))
    const bytes = bodies.reduce((sum, body) => sum + gzipSync(body, { level: 9 }).length, 0)
    bench.figure({ what, value: Math.round(bytes / 100) / 10, unit: 'kB', atMost })
  }
  const before = await page.waitForFunction(() => window.askedBeforeLogin).then((asked) => asked.jsonValue())
  const toLogin = scripts.filter((script) => before?.includes(script.url()))
  await figure('JavaScript to the login screen, compressed', toLogin, 120)

  // What the first page does without comes after it.
  const texts = () => scripts.filter((script) => /\/(en|hi|hinglish|kn|te)-[^/]+$/.test(script.url()))
  await expect.poll(() => texts().length).toBe(3)
  for (const part of texts().toSorted((a, b) => a.url().localeCompare(b.url()))) {
    await figure(`Texts of one language, ${new URL(part.url()).pathname.split('/').at(-1)}, compressed`, [part], 30)
  }
}

declare global {
  interface Window {
    askedBeforeLogin?: string[]
  }
}

/** Runs in the page: the rest of the app begins to load in the moment in which the login appears. */
function noteLogin() {
  const watcher = new MutationObserver(() => {
    if (!document.querySelector('html[lang=te] [data-testid=v2-bhasha-te]')) return
    watcher.disconnect()
    window.askedBeforeLogin = performance.getEntriesByType('resource').map(({ name }) => name)
  })
  watcher.observe(document, { subtree: true, childList: true })
}
