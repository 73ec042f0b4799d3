import { type Bench, median } from './Bench.ts'

const TIMES = 5

export default async function reading(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  const times = await bench.piece<number[]>(phone, 'showMessage')
  const shown = Math.round(median(times) * 10) / 10
  bench.figure({ what: 'A new message on screen, below 10,000 others', value: shown, unit: 'ms', atMost: 16 })

  await phone.slowDown(6)
  const late: Record<'scrollTimeline' | 'scrollBare', number[]> = { scrollTimeline: [], scrollBare: [] }
  for (let time = 0; time < TIMES; time++) {
    for (const piece of ['scrollTimeline', 'scrollBare'] as const) {
      late[piece].push(await bench.piece<number>(phone, piece))
    }
  }
  const bare = median(late.scrollBare)
  const atMost = Math.round(bare * 1.3)
  const what = `Late frames of 600 while scrolling through 10,000 messages (a bare list: ${bare})`
  bench.figure({ what, value: median(late.scrollTimeline), unit: 'frames', atMost, slowed: 6 })
  await phone.slowDown(1)

  await openGroups(bench)
}

/** From the tap to the first rows, which lie on the disk. */
async function openGroups(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000001')
  const group = phone.page.locator('[data-testid^="v2-hisaab-"]').filter({ hasText: 'Station Road' })
  for (const slowed of [1, 6]) {
    await phone.slowDown(slowed)
    const times: number[] = []
    for (let time = 0; time <= TIMES; time++) {
      await group.waitFor()
      const ms = await group.evaluate(async (row) => {
        const start = performance.now()
        ;(row as HTMLElement).click()
        while (!document.querySelector('dialog article')) await new Promise(requestAnimationFrame)
        return performance.now() - start
      })
      // The first one comes from the server.
      if (time > 0) times.push(ms)
      await phone.page.goBack()
      await phone.page.locator('dialog').waitFor({ state: 'detached' })
    }
    const value = Math.round(median(times))
    const what = 'From the tap on a group of 10,000 messages to its first rows'
    bench.figure({ what, value, unit: 'ms', atMost: slowed > 1 ? 500 : 100, slowed })
  }
}
