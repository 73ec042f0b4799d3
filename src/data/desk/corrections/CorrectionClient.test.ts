/*
 * Runs CorrectionClient and SavedStep against a signed-in test app whose answers each test
 * supplies itself. The tests cover how sizes, statuses and slow bodies turn into codes, what
 * happens once the item is closed, and how a step on the disk is tied to its identity and its
 * lock. Time is moved by the test clock, so the waits of many seconds cost none.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { CorrectionClient, type CorrectionRules } from './CorrectionClient.ts'
import { SavedStep } from './SavedStep.ts'

const RULES: CorrectionRules = {
  tenant: 'needed',
  seconds: 20,
  // So small that one letter decides: 20 still pass, 21 are too large and get the `unreadable`
  // code.
  maxBytes: () => 20,
  unreadable: 'held',
}
const PATH = '/api/sales/smart-sale/correction-x'

async function opened(answer: () => Response | Promise<Response>) {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const { app, platform } = phone
  const asked: Request[] = []
  const answered = platform.fetch
  // Replaced after signing in, so that `asked` holds the correction requests alone; other requests
  // go on to the test platform.
  platform.fetch = async (request, onSent) => {
    if (!request.url.includes('smart-sale')) return answered(request, onSent)
    asked.push(request)
    return answer()
  }
  let isOpen = true
  const client = new CorrectionClient(phone.open(), RULES, {
    userId: app.session.getUserId()!,
    // A function, not a value: the client asks again at each guard, so close() also reaches a
    // request that is already under way.
    stillCurrent: () => isOpen,
  })
  return { ...phone, asked, client, close: () => (isOpen = false) }
}

test('an answer is taken only within its size, and every status has its code', async () => {
  let next = new Response()
  const { client, asked } = await opened(() => next)
  const ask = async (answer: Response, path = PATH) => {
    next = answer
    return client.request({ method: 'POST', path, tag: '"a"' }).then(
      ({ text }) => text.length,
      ({ code }) => code,
    )
  }
  expect(await ask(new Response('x'.repeat(20)))).toBe(20)
  expect(asked[0]!.headers.get('If-Match')).toBe('"a"')
  expect(asked[0]!.headers.get('X-Tenant-ID')).toBe(client.tenantId)
  expect(await ask(new Response('x'.repeat(21)))).toBe('held')
  expect(await ask(new Response('', { status: 409 }))).toBe('changed')
  expect(await ask(new Response('', { status: 500 }))).toBe('unavailable')
  // The path lacks the hyphen after "correction", so it is refused before sending and the count of
  // requests stays the same.
  const sent = asked.length
  expect(await ask(new Response(), '/api/sales/smart-sale/correction')).toBe('unavailable')
  expect(asked.length).toBe(sent)
})

// A path ending in .pdf gets no timer for the whole request, whereas the plain path is aborted
// after 20 seconds.
test.each([
  ['/report.pdf', 'whole'],
  ['', 'unavailable'],
])('"…%s" comes slowly, and is %s in the end', async (file, end) => {
  const parts = new TransformStream<Uint8Array, Uint8Array>()
  const writer = parts.writable.getWriter()
  const { client, clock, asked } = await opened(() => new Response(parts.readable))
  const asking = client.request({ method: 'GET', path: PATH + file }).then(
    () => 'whole',
    ({ code }) => code,
  )
  await expect.poll(() => asked.length).toBe(1)
  // Nine bytes at 15 and at 30 seconds, then the end at 40: no pause reaches 20 seconds, and 18
  // bytes stay within the limit of 20.
  for (const at of [15, 30]) clock.after(at * 1000, () => void writer.write(new Uint8Array(9)))
  clock.after(40_000, () => void writer.close())
  await clock.move(50_000)
  expect(await asking).toBe(end)
})

test('an answer that comes after the item was left is dropped, and nothing more is written', async () => {
  let arrive = (_: Response) => {}
  const { app, client, close, asked } = await opened(() => new Promise((answer) => (arrive = answer)))
  const step = new SavedStep(app, client, { key: 'k', identity: 'i' })
  const asking = client.request({ method: 'GET', path: PATH })
  // The request must be out before close(), or the first guard would refuse it and the late answer
  // would go untested.
  await expect.poll(() => asked.length).toBe(1)
  close()
  arrive(new Response('{}'))
  await expect(asking).rejects.toMatchObject({ code: 'changed' })
  await expect(step.write({ stage: 'ready' })).rejects.toMatchObject({ code: 'changed' })
})

test('a saved step is found again by its own item only, and one window at a time works on it', async () => {
  const { app, client } = await opened(() => new Response())
  // A new SavedStep each time, so whatever is found again comes from the box and not from the
  // object.
  const at = (identity: string) => new SavedStep(app, client, { key: 'k', identity })
  expect(await at('i').read()).toBeUndefined()
  await at('i').write({ stage: 'ready' })
  expect(await at('i').read()).toEqual({ stage: 'ready', identity: 'i' })
  await expect(at('other').read()).rejects.toMatchObject({ code: 'held' })
  await at('i').exclusive(async () => {
    // The inner call fails at once instead of waiting; waiting would never end, as the outer one
    // holds the lock until it returns.
    await expect(at('i').exclusive(async () => {})).rejects.toMatchObject({ code: 'held' })
  })
  // Goes through because the lock was released when the work before it ended.
  await at('i').exclusive(async () => {})
})
