import { expect, test } from 'vitest'
import { type Job, Jobs } from '#backend/jobs/Jobs.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { World } from '#backend/World.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { SqlValue } from '#platform/database/Databases.ts'
import type { Platform } from '#platform/Platform.ts'

/** What version 038747ab has left on a phone, just as its own forms wrote it. Caches are left out. */
interface Kept {
  readonly kind: string
  readonly who?: string
  readonly at: string
  readonly disk: Readonly<Record<string, JsonObject>>
  /** What was on its way when the app ended, and may have arrived. */
  readonly sent?: SentCall
  /** What the server was reading for it. */
  readonly job?: Job
  /** What the chat shows of it. */
  readonly about?: JsonObject
}

interface SentCall {
  readonly call: string
  readonly headers?: Readonly<Record<string, string>>
  readonly type?: string
  readonly body?: unknown
  readonly base64?: string
}

interface Kind<Form> {
  /** As its user opens it. */
  readonly open: (phone: OlderPhone) => Promise<Form>
  readonly shows: object
  /** For a form that looks by itself whether what was sent has arrived. */
  readonly showsWhenArrived?: object
  readonly send?: (form: Form, phone: OlderPhone) => Promise<unknown>
  /** Of what was on its way: how often the books have it. */
  readonly booked?: (world: World) => number
  /** What it says when the phone can't read any more what was on its way. */
  readonly tells?: object
  /** He comes back within the hour: on another day he is asked whether it still counts. */
  readonly isSoon?: true
  /** The older version kept no id of its try: nobody can tell one that arrives late from the next one. */
  readonly hasNoId?: true
}

type Tried = Omit<Kind<unknown>, 'open' | 'send'> & {
  readonly begin: (phone: OlderPhone) => Promise<{ readonly form: unknown; readonly send: () => Promise<unknown> }>
}

export function kind<Form>({ open, send, ...rest }: Kind<Form>): Tried {
  const begin = async (phone: OlderPhone) => {
    const form = await open(phone)
    return { form, send: async () => send?.(form, phone) }
  }
  return { ...rest, begin }
}

export type OlderPhone = Awaited<ReturnType<typeof phoneWith>>

const asText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))
const bytesOf = (base64: unknown) => Buffer.from(String(base64), 'base64')

/** Entries get ids of their own each time: a window remembers those that it has settled. */
function withOwnIds(line: string): Kept {
  const { disk } = JSON.parse(line) as Kept
  const entries = Object.values(disk).flatMap((place) => Object.values(place))
  const ids = entries.flatMap((entry) => (isJsonObject(entry) && isUuid(entry.id) ? entry.id : []))
  return JSON.parse(ids.reduce((text, id) => text.replaceAll(id, crypto.randomUUID()), line))
}

interface Fate {
  readonly isUnreadable?: boolean
  /** What was on its way when the older version ended. */
  readonly hasArrived?: boolean
  readonly isSoon?: boolean | undefined
}

/** He has the update on the next morning: whoever takes that day for the entry's is found out. */
const LATER_MS = 20 * 3_600_000

async function phoneWith(line: string, { isUnreadable, hasArrived, isSoon }: Fate) {
  const { who, at, disk, sent, job, about } = withOwnIds(line)
  const phone = testApp()
  const { platform, world, clock } = phone
  world.knowsOlderApps = true
  if (who) await signIn(phone, who)
  for (const [place, entries] of Object.entries(disk)) {
    const isLost = isUnreadable && place === `box ${PENDING_WRITES_BOX}`
    await putBack(
      platform,
      place,
      isLost ? Object.fromEntries(Object.keys(entries).map((key) => [key, '{}'])) : entries,
    )
  }
  if (job) world.get(Jobs).all.push({ ...job, createdAt: new Date(job.createdAt) })
  const arrive = async () => world.fetch(requestOf(sent!, await phone.app.session.getToken()))
  const pass = (ms: number) => clock.set(new Date(Date.parse(at) + ms))
  pass(1000)
  if (hasArrived) expect((await arrive()).ok).toBe(true)
  pass(isSoon ? 60_000 : LATER_MS)
  const app = phone.open()
  await app.session.isAuthenticated()
  if (who) await app.get(ShopSelectionProvider).ensureLoaded()
  /** What has gone to the same address since. */
  const again: string[] = []
  const answer = world.fetch
  world.fetch = async (request, onSent) => {
    const { pathname } = new URL(request.url)
    if (sent?.call === `${request.method} ${pathname}`) again.push(await request.clone().text())
    return answer(request, onSent)
  }
  return { ...phone, again, app, shopId: world.get(Shops).all[0]!.id, arrive, about, sent }
}

async function putBack({ preferences, secrets, files, boxes, database }: Platform, place: string, entries: JsonObject) {
  const [kind, name = ''] = place.split(' ')
  if (kind === 'database') {
    const { create, rows } = entries as { create: string[]; rows: Record<string, SqlValue>[] }
    const old = await database.open(name, { version: 3, create, upgrade: () => [] })
    for (const row of rows) {
      const [fields, places] = [Object.keys(row), Object.keys(row).map(() => '?')]
      await old.run(`INSERT INTO chat_outbox (${fields}) VALUES (${places})`, Object.values(row))
    }
    return old.close()
  }
  for (const [key, value] of Object.entries(entries)) {
    if (kind === 'preferences') preferences.setString(key, asText(value))
    else if (kind === 'secrets') await secrets.write(key, asText(value))
    else if (kind === 'files') await files.write(key, bytesOf(value))
    else await boxes.open(name).put(key, asText(value))
  }
}

function requestOf({ call, headers, type = 'application/json', body, base64 }: SentCall, token: string | undefined) {
  const [method = '', path] = call.split(' ')
  return new Request(`http://localhost${path}`, {
    method,
    headers: { ...headers, Authorization: `Bearer ${token}`, 'Content-Type': type },
    body: base64 ? bytesOf(base64) : asText(body),
  })
}

/** What a form with a `SureButton` says of an entry that can't be read any more. */
export const LOST = { saving: { hasLostEarlier: true, locked: false } }

/** For what the stand-in shows only in its world. */
export const timesIn =
  (text: string) =>
  (world: World): number =>
    JSON.stringify(world.holds()).split(text).length - 1

/** A write without its id, and without the address of a photo that has gone up anew. */
const said = (body: unknown) =>
  asText(body)
    .replace(/,?"client_request_id":"[^"]+"/, '')
    .replace(/(?<=register-photos\/)[\w-]+/g, '')

/** Only what is asked for: of a form that differs, the whole app would be printed. */
function seenIn(form: unknown, shows: unknown): unknown {
  if (Array.isArray(shows) && Array.isArray(form)) return form.map((one, at) => seenIn(one, shows[at]))
  if (!isJsonObject(shows) || !(form instanceof Object)) return form
  const seen = Object.keys(shows).map((name) => [name, seenIn(Reflect.get(form, name), shows[name])])
  return Object.fromEntries(seen)
}

const WHEN = ['never arrives', 'has arrived', 'arrives late'] as const

/** `lines`: a record of each kind that lies on the phones. */
export function olderPhones(lines: string, kinds: Readonly<Record<string, Tried>>) {
  const kept = new Map(
    lines
      .trim()
      .split('\n')
      .map((line) => [(JSON.parse(line) as Kept).kind, line]),
  )
  test('each kind that lies on the phones is tried', () => expect(Object.keys(kinds)).toEqual([...kept.keys()]))

  for (const [name, tried] of Object.entries(kinds)) {
    const { begin, shows, showsWhenArrived = shows, booked, tells, hasNoId, isSoon } = tried
    if (tells) {
      test(`${name}: its user is told when it can’t be read any more`, async () => {
        const { form } = await begin(await phoneWith(kept.get(name)!, { isUnreadable: true, isSoon }))
        expect(seenIn(form, tells)).toEqual(tells)
      })
    }
    if (!booked) {
      test(`${name}: it is there as it was`, async () => {
        const { form } = await begin(await phoneWith(kept.get(name)!, { isSoon }))
        expect(seenIn(form, shows)).toEqual(shows)
      })
      continue
    }
    test.each(hasNoId ? WHEN.slice(0, 2) : WHEN)(
      `${name}: it comes back in doubt, and is booked once; the first try %s`,
      async (when) => {
        const hasArrived = when === 'has arrived'
        const phone = await phoneWith(kept.get(name)!, { hasArrived, isSoon })
        const before = booked(phone.world) - (hasArrived ? 1 : 0)
        const { form, send } = await begin(phone)
        const expected = hasArrived ? showsWhenArrived : shows
        expect(seenIn(form, expected)).toEqual(expected)
        await send()
        const { sent, again } = phone
        if (when === 'never arrives' && sent?.body) expect(said(again.at(-1) ?? 'nothing')).toBe(said(sent.body))
        if (when === 'arrives late') await phone.arrive()
        expect(booked(phone.world) - before).toBe(1)
      },
    )
  }
}
