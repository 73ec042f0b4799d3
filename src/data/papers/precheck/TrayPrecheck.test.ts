/*
 * Drives `TrayPrecheck` through a whole test app with its own server, clock and files, and counts
 * what the server was paid and which calls were sent. The tests cover sharing and reuse of
 * answers, taking up a question after a lost line or a restart, changes of the session, the limit
 * on parallel work and photos that are refused unsent. Answers that need polling or a time limit
 * arrive only while the test moves the clock, which `settled` does.
 */
import { expect, test, vi } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { PrecheckKept } from '#data/chat/chat/PrecheckKept.ts'
import { TrayPrecheck } from './TrayPrecheck.ts'
import type { TrayServerJawab } from './TrayServerJawab.ts'

const SALESMAN = '9000000006'

async function phone() {
  const tested = testApp()
  await signIn(tested, SALESMAN)
  const shopId = tested.world.get(Shops).all[0]!.id
  const photo = async (name: string) => {
    await tested.platform.files.write(name, `photo ${name}`)
    return name
  }
  const checks = tested.app.get(TrayPrecheck)
  /** Lets the clock run until the answer is there. */
  const settled = async (asked: Promise<TrayServerJawab>, step = 350) => {
    let answer: TrayServerJawab | undefined
    void asked.then((given) => {
      answer = given
    })
    for (let i = 0; i < 200 && !answer; i++) await tested.clock.move(step)
    return answer!
  }
  const ask = (path: string, more = {}) => checks.check({ path, shopId, qualityOk: true, ...more })
  const paid = () => (tested.world.holds().prechecks as { paid: Record<string, number> }).paid
  return { ...tested, photo, ask, settled, paid, shopId, checks }
}

test('the same photo is paid for once, and its bytes are known to be there', async () => {
  const { app, photo, ask, settled, paid, sent } = await phone()
  const path = await photo('a.jpg')
  // Only the first is wrapped in `settled`: the second joins the same work, so one moving clock
  // serves both.
  const [first, joined] = await Promise.all([settled(ask(path)), ask(path)])
  expect([first.verdict, joined.verdict, first.passedChecks, first.pageIdentity]).toEqual([
    'hari',
    'hari',
    ['B1', 'B2', 'B4'],
    { isBeer: false, sizeMl: 750 },
  ])
  const before = sent.length
  // No `settled` here, since a kept answer needs neither a call nor the clock.
  expect((await ask(path)).verdict).toBe('hari')
  expect([sent.length, Object.values(paid())]).toEqual([before, [1]])
  expect(app.get(PrecheckKept).isKept(await sha256('photo a.jpg'))).toBe(true)
})

test('after a lost line the earlier question is taken up, also by the next start of the app', async () => {
  const { app, photo, ask, settled, order, open, paid, sent, shopId } = await phone()
  const path = await photo('a.jpg')
  // The page reaches the server but its reply doesn't come back, which is why the later counts are
  // one payment and one POST.
  await order('fail', { path: '/api/sales/smart-sale/precheck', cut: true })
  let operation = ''
  const onOperation = (id: string) => {
    operation = id
  }
  expect(await settled(ask(path, { onOperation }))).toMatchObject({ verdict: 'anjaan', why: 'network' })
  expect((await settled(ask(path))).verdict).toBe('hari')
  expect(app.get(PrecheckKept).isKept(await sha256('photo a.jpg'))).toBe(true)
  // A new start has empty maps, so only `earlierOperation` links it to the paid question.
  const restarted = open().get(TrayPrecheck)
  const again = restarted.check({ path, shopId, qualityOk: true, earlierOperation: operation })
  expect((await settled(again)).verdict).toBe('hari')
  expect(Object.values(paid())).toEqual([1])
  expect(sent.filter((call) => call === 'POST /api/sales/smart-sale/precheck')).toHaveLength(1)
})

test('a renewed token costs nothing, and nobody gets an answer of an ended session', async () => {
  const { app, photo, ask, settled, order, paid } = await phone()
  const path = await photo('a.jpg')
  const asked = ask(path)
  await order('tokens/expire', { phone: SALESMAN })
  expect((await settled(asked)).verdict).toBe('hari')
  expect(Object.values(paid())).toEqual([1])
  const other = ask(await photo('b.jpg'))
  await app.session.clearSession()
  // Which reason comes depends on how far the check got: before its token is confirmed it is
  // `unauthenticated`, afterwards `session_changed`.
  expect(['session_changed', 'unauthenticated']).toContain((await settled(other)).why)
})

test('four at once, a late answer, and photos that are none', async () => {
  const { photo, ask, settled, order, checks, platform, sent } = await phone()
  const asked = (count: number) =>
    vi.waitFor(() => expect(sent.filter((call) => call.includes('/precheck'))).toHaveLength(count))
  await order('delay', { path: '/api/sales/smart-sale/precheck', times: 1, ms: 20_000 })
  const late: TrayServerJawab[] = []
  const slow = ask(await photo('1.jpg'), { onLate: (answer: TrayServerJawab) => late.push(answer) })
  // Else another one of them may meet the delay.
  await asked(1)
  const others = ['2', '3', '4'].map(async (name) => ask(await photo(name)))
  // All four places must be taken before the fifth photo asks, else it would be let in instead of
  // getting `precheck_busy`.
  await asked(4)
  expect((await ask(await photo('5.jpg'))).why).toBe('precheck_busy')
  // Steps of 5 seconds let the caller's own limit pass while the delayed reply is still out.
  expect((await settled(slow, 5000)).why).toBe('still_checking')
  expect((await Promise.all(others)).map(({ verdict }) => verdict)).toEqual(['hari', 'hari', 'hari'])
  // As long as `late` is empty the promise gives undefined, so `settled` runs all its 200 steps
  // and moves the clock by 100 seconds a round.
  for (let i = 0; i < 40 && late.length === 0; i++) await settled(Promise.resolve(late[0]!), 500)
  expect(late.map(({ verdict }) => verdict)).toEqual(['hari'])

  expect((await ask('missing.jpg')).why).toBe('unreadable')
  // The file exists, so the refusal comes from the empty shop alone.
  expect((await checks.check({ path: '1.jpg', shopId: '', qualityOk: true })).why).toBe('no_shop')
  // One byte more than 15 MiB, which is 15 × 1,048,576 = 15,728,640.
  await platform.files.write('large.jpg', new Uint8Array(15_728_641))
  expect((await ask('large.jpg')).why).toBe('too_large')
})
