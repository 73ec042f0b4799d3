import type { Phone } from '../e2e/Phone.ts'
import type { Bench } from './Bench.ts'

const EARLY = 10
const LATE = 40

/** What a page leaves behind when it is closed adds up, until the phone ends the app. */
export default async function memory(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000001')
  let early = 0
  for (let round = 1; round <= LATE; round++) {
    await openAndClose(phone)
    if (round === EARLY) early = await heldBytes(phone)
  }
  const grown = Math.round(((await heldBytes(phone)) - early) / 10_000) / 100
  const what = `Memory after a group, a sheet and a page were opened ${LATE} times, above that after ${EARLY}`
  bench.figure({ what, value: grown, unit: 'MB', atMost: 1 })
}

async function openAndClose({ page, get }: Phone): Promise<void> {
  const [settings, end] = [get('v2-setting-kholo'), get('v2-setting-bahar')]
  const gone = { state: 'detached' } as const
  await page.locator('[data-testid^="v2-hisaab-"]').first().tap()
  await get('v2-likhiye').waitFor()
  await page.goBack()
  await get('v2-likhiye').waitFor(gone)
  await settings.tap()
  await end.waitFor()
  await page.goBack()
  await end.waitFor(gone)
  await settings.tap()
  await get('v2-setting-team').tap()
  await get('v2-team-jodo').waitFor()
  await page.goBack()
  await get('v2-team-jodo').waitFor(gone)
}

/** Without what the browser compiles: that grows with each round for as long as it finds something to speed up. */
async function heldBytes({ page }: Phone): Promise<number> {
  const browser = await page.context().newCDPSession(page)
  const parts: string[] = []
  browser.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => parts.push(chunk))
  // What was let go only now is found by the second look.
  for (let look = 0; look < 2; look++) await browser.send('HeapProfiler.collectGarbage')
  await browser.send('HeapProfiler.takeHeapSnapshot')
  await browser.detach()
  const { snapshot, nodes }: Heap = JSON.parse(parts.join(''))
  const { node_fields: fields, node_types: types } = snapshot.meta
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let bytes = 0
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (!NOT_OURS.has(types[0][nodes[node + type]!]!)) bytes += nodes[node + size]!
  }
  return bytes
}

/** `native` is the browser's own, such as the answers that it keeps for whoever measures. */
const NOT_OURS = new Set(['code', 'native'])

interface Heap {
  readonly snapshot: {
    readonly meta: { readonly node_fields: readonly string[]; readonly node_types: readonly [readonly string[]] }
  }
  readonly nodes: readonly number[]
}
