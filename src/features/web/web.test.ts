/*
 * Checks which declared pages become screens, what a page may call, and what it may upload.
 * declare puts a document into the app's configuration; openPage builds a bridge on such a
 * declaration and returns ask, which plays the page sending a message. Since a bridge keeps the
 * session generation it was made in, the tests sign in before opening the page whose token or
 * upload should work.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { AppConfig } from '#core/config/AppConfig.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { PageCapture } from '#core/photos/PageCapture.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { BvBridge } from './BvBridge.ts'
import { capabilities, WebScreens } from './WebScreens.ts'

const PAGE = 'https://www.brevanto.example'

let phone: ReturnType<typeof testApp>
beforeEach(() => {
  phone = testApp()
})

const declare = (web_screens: object, features = {}) => phone.app.get(AppConfig).apply({ web_screens, features })
const find = (path: string) => phone.app.get(WebScreens).find(path)

test("only the maker's own pages become screens, and only for builds that know them", async () => {
  const good = { url: `${PAGE}/rates`, bridge: ['toast', 'camera', 'root', 7], title: { en: 'Rates', hi: 'दरें' } }
  // Of these only /help/rates and /new are well formed. The others fail by a text for min_build, a
  // bad route, plain http, a foreign host, a port, a user name or a script address.
  declare({
    '/help/rates': good,
    '/new': { ...good, min_build: 2562, bridge: null },
    '/half': { ...good, min_build: '7' },
    '/a//b': good,
    '/a b': good,
    '/http': { url: 'http://www.brevanto.example/rates' },
    '/other': { url: 'https://www.brevanto.example.evil.example/' },
    '/port': { url: `${PAGE}:8443/` },
    '/me': { url: 'https://me@www.brevanto.example/' },
    '/script': { url: 'javascript:alert(1)' },
  })
  // /new is listed although its build is too high for this phone, since all does not look at the
  // build; find does.
  expect([...phone.app.get(WebScreens).all.keys()]).toEqual(['/help/rates', '/new'])
  expect(find('/help/rates')).toMatchObject({ title: { hi: 'दरें' }, bridge: new Set(['camera', 'toast']) })
  expect(find('/new')).toBeUndefined()
  await vi.waitFor(() => expect(phone.app.get(RingLog).dumpText()).toContain('web_screens./a//b'))
  // Gives the app the page's own origin, which makes the same declaration unacceptable.
  vi.stubGlobal('location', new URL(`${PAGE}/home`))
  declare({ '/own': good })
  expect(find('/own')).toBeUndefined()
  // Undone first, or the next refusal could come from the origin instead of the feature switch.
  vi.unstubAllGlobals()
  declare({ '/help/rates': good }, { web_screens: { on: false } })
  expect(find('/help/rates')).toBeUndefined()
})

function openPage(bridge: readonly (typeof capabilities)[number][] = capabilities) {
  const screen = { toast: vi.fn(), close: vi.fn() }
  declare({ '/page': { url: PAGE, bridge } })
  const made = new BvBridge(phone.app, '/page', screen)
  // Gives the value, or the error's code when refused. A message that gets no answer makes it
  // throw, which is why such messages go straight to hear in the test below.
  const ask = async (fn: unknown, args: unknown[] = [], origin = PAGE) => {
    const [, ok, value] = (await made.hear(JSON.stringify({ id: 1, fn, args }), origin)) ?? []
    return ok ? value : (value as { error: string }).error
  }
  return { ...screen, made, ask }
}

test('a page gets what the document grants, while it is on its own host and its user is there', async () => {
  await signIn(phone, '9000000001')
  const page = openPage()
  expect(await page.ask('getToken')).toBe(await phone.app.session.getToken())
  expect(await page.ask('toast', ['a'.repeat(300)])).toBe(true)
  expect(page.toast).toHaveBeenCalledWith('a'.repeat(200))
  expect(await page.ask('constructor')).toBe('unknown_fn')
  expect(await page.ask('getToken', [], 'https://evil.example')).toBe('host_not_allowed')
  expect(phone.app.get(RingLog).dumpText()).toContain('web_bridge_refused  {"why":"host","host":"evil.example"}')
  expect(await page.ask('close', [], 'https://evil.example')).toBe(true)
  expect(page.close).toHaveBeenCalledOnce()
  declare({ '/page': { url: PAGE, bridge: ['toast'] } })
  // The same bridge, made before the change, must already follow the shorter list.
  expect([await page.ask('getToken'), await page.ask('toast')]).toEqual(['not_allowed', true])

  const hear = (message: unknown) => page.made.hear(message, PAGE)
  expect(await hear(JSON.stringify({ id: 'x'.repeat(64), fn: 'toast' }))).toEqual(['x'.repeat(64), true, true])
  const noCalls = [JSON.stringify({ id: 'x'.repeat(65), fn: 'toast' }), '{"id":1.5}', '[]', '{', { id: 1 }]
  expect(await Promise.all(noCalls.map(hear))).toEqual(noCalls.map(() => undefined))

  // Grants the token again, so that the refusal after the second sign-in comes from the changed
  // session and not from a missing grant.
  declare({ '/page': { url: PAGE, bridge: ['token'] } })
  await signIn(phone, '9000000010')
  expect(await page.ask('getToken')).toBe('not_allowed')
})

test('a page sends only the photos that it took itself, and only to the API', async () => {
  const there = '/api/demo/web-upload'
  // Passes the endpoint check but is refused for want of a signed-in user.
  expect(await openPage().ask('upload', [there])).toBe('no_token')
  await signIn(phone, '9000000001')
  const page = openPage()
  const upload = (...args: unknown[]) => page.ask('upload', args)
  // Five bytes, which the upload's answer reports as the size.
  await phone.app.platform.files.write('bv_pages/web/pg_1.jpg', 'photo')
  const capture = vi.spyOn(phone.app.get(PageCapture), 'webCapture').mockResolvedValue(['bv_pages/web/pg_1.jpg'])
  const photos = (await page.ask('openCamera', [{ page_limit: 2 }])) as string[]
  expect(capture).toHaveBeenCalledWith({ page_limit: 2 })

  // Starts the list of requests afresh; the refusals that follow must not add one.
  phone.sent.length = 0
  for (const endpoint of ['/app/x', '/api/../x', '/api//x', '/api/x?y', 'https://evil.example/api/x', 7]) {
    expect(await upload(endpoint)).toBe('endpoint_not_allowed')
  }
  expect(await upload(there, Array(11).fill(photos[0]))).toBe('too_many_files')
  // The path itself is no key to a photo; only the id from openCamera is.
  expect(await upload(there, ['bv_pages/web/pg_1.jpg'])).toBe('file_not_from_camera')
  expect(
    await upload(
      there,
      [],
      Object.fromEntries(
        Array(51)
          .keys()
          .map((n) => [n, n]),
      ),
    ),
  ).toBe('too_many_fields')
  expect(await upload(there, [], { a: [] })).toBe('field_not_scalar')
  expect(phone.sent).toEqual([])

  const answer = await upload(there, photos, { day: 3, isFirst: true, none: null }, 'Photo!')
  const body = { fields: { day: '3', isFirst: 'true' }, files: [{ field: 'file', name: 'pg_1.jpg', size: 5 }] }
  expect(answer).toEqual({ status: 200, body })
  page.made.end()
  // end does not wait for its deletions, so the test does.
  await vi.waitFor(async () => expect(await phone.app.platform.files.list('bv_pages')).toEqual([]))
})
