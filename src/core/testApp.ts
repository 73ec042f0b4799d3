import { testPhone } from '#backend/testPhone.ts'
import { World } from '#backend/World.ts'
import { testClock } from '#platform/clock/testClock.ts'
import type { Platform } from '#platform/Platform.ts'
import { standInPhoneSignIn } from '#platform/phoneSignIn/standInPhoneSignIn.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { testPhoneWindows } from '#platform/windows/testWindows.ts'
import { App } from './App.ts'

/** Three of the demo people, by the numbers with which they sign in. */
export const OWNER = '9000000001'
export const MANAGER = '9000000003'
export const SALESMAN = '9000000006'

/** The app on a phone in memory, with the stand-in behind it and one clock for both. `beside`: another phone in that world. */
export function testApp<Given extends Partial<Platform>>(
  given: Given = {} as Given,
  beside?: { readonly clock: ReturnType<typeof testClock>; readonly world: World },
) {
  const clock = beside?.clock ?? testClock()
  const world = beside?.world ?? new World({ clock })
  const windows = testPhoneWindows()
  /** Every request that left the phone, as "GET /api/shops". */
  const sent: string[] = []
  const fetch = (request: Request, onSent?: (bytes: number) => void) => {
    if (given.connectivity?.kind === 'none') return Promise.reject(new TypeError('Failed to fetch'))
    sent.push(`${request.method} ${new URL(request.url).pathname}`)
    return world.fetch(request, onSent)
  }
  const phoneSignIn = { ...standInPhoneSignIn(fetch, 'http://localhost'), onCode: () => () => {} }
  const platform = testPlatform({
    clock,
    fetch,
    sockets: world.sockets,
    phoneSignIn: async () => phoneSignIn,
    ...given,
  })
  /** One more window of the same phone; also the same window after a restart. */
  const open = () => new App({ ...platform, windows: windows() })
  /** `order('fail', { path: '/api/shops' })` is POST /standin/fail. */
  const order = (what: string, json: object) => testPhone(world).call(`POST /standin/${what}`, json)
  return { app: open(), open, order, platform, world, clock, sent }
}

/** Signs one of the demo people in, by phone number. */
export async function signIn({ app, world }: Pick<ReturnType<typeof testApp>, 'app' | 'world'>, phone: string) {
  const { data } = (await testPhone(world, await app.platform.device.deviceId()).signIn(phone)).json
  const { user, tenant } = data
  await app.session.saveSession({
    token: data.token,
    refreshToken: data.refresh_token,
    userId: user.id,
    tenantId: tenant.id,
    userName: `${user.first_name} ${user.last_name}`.trim(),
    email: user.email,
    role: user.role,
    phone: user.phone,
    tagLine: user.tag_line,
  })
  await app.session.saveSessionId(data.session_id)
}

/** Lets everything that was begun come to its end, or to where it waits for the clock. Counts turns, as a busy machine makes few of them in a given time. */
export async function settle() {
  for (let turn = 0; turn < 25; turn++) await new Promise((done) => setTimeout(done, 1))
}
