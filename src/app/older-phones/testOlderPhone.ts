import { expect, test } from 'vitest'
import { type Job, Jobs } from '#backend/jobs/Jobs.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { World } from '#backend/World.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'

/** What version 038747ab has left on a phone, just as its own forms wrote it. Caches are left out. */
interface Kept {
  readonly kind: string
  readonly who?: string
  readonly at: string
  readonly disk: Readonly<Record<string, JsonObject>>
  /** What was on its way when the app ended, and may have arrived. */
  readonly sent?: {
    readonly call: string
    readonly headers?: Readonly<Record<string, string>>
    readonly type?: string
    readonly body?: unknown
    readonly base64?: string
  }
  /** What the server was reading for it. */
  readonly job?: Job
  /** What the chat shows of it. */
  readonly about?: JsonObject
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

/** The phone after the update, a minute after the older version has ended. */
async function phoneWith(line: string, { isUnreadable = false } = {}) {
  const { who, at, disk, sent, job, about } = withOwnIds(line)
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  const { platform, world, clock } = phone
  const { preferences, secrets, files, boxes, database } = platform
  if (who) await signIn(phone, who)
  for (const [place, entries] of Object.entries(disk)) {
    const [kind, name = ''] = place.split(' ')
    if (kind === 'database') {
      const { create, rows } = entries as { create: string[]; rows: Record<string, string>[] }
      const old = await database.open(name, { version: 3, create, upgrade: () => [] })
      for (const row of rows) {
        const places = Object.keys(row).map(() => '?')
        await old.run(`INSERT INTO chat_outbox (${Object.keys(row)}) VALUES (${places})`, Object.values(row))
      }
      await old.close()
      continue
    }
    for (const [key, value] of Object.entries(entries)) {
      if (kind === 'preferences') preferences.setString(key, asText(value))
      else if (kind === 'secrets') await secrets.write(key, asText(value))
      else if (kind === 'files') await files.write(key, bytesOf(value))
      else await boxes.open(name).put(key, isUnreadable && name === PENDING_WRITES_BOX ? '{}' : asText(value))
    }
  }
  if (job) world.get(Jobs).all.push({ ...job, createdAt: new Date(job.createdAt) })
  clock.set(new Date(Date.parse(at) + 60_000))
  const app = phone.open()
  await app.session.isAuthenticated()
  if (who) await app.get(ShopSelectionProvider).ensureLoaded()
  const arrive = async () => {
    const { call, headers, type, body, base64 } = sent!
    const [method, path] = call.split(' ')
    const request = new Request(`http://localhost${path}`, {
      method: method!,
      headers: {
        ...headers,
        Authorization: `Bearer ${await app.session.getToken()}`,
        'Content-Type': type ?? 'application/json',
      },
      body: base64 ? bytesOf(base64) : asText(body),
    })
    const { ok, status } = await world.fetch(request)
    return ok ? 'taken' : status
  }
  return { ...phone, connectivity, app, shopId: world.get(Shops).all[0]!.id, arrive, about, sent }
}

/** What a form with a `SureButton` says of an entry that can't be read any more. */
export const LOST = { saving: { hasLostEarlier: true, locked: false } }

/** For what the stand-in shows only in its world. */
export const timesIn =
  (text: string) =>
  (world: World): number =>
    JSON.stringify(world.holds()).split(text).length - 1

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
    const { begin, shows, showsWhenArrived = shows, booked, tells, hasNoId } = tried
    if (tells) {
      test(`${name}: its user is told when it can’t be read any more`, async () => {
        const { form } = await begin(await phoneWith(kept.get(name)!, { isUnreadable: true }))
        expect(seenIn(form, tells)).toEqual(tells)
      })
    }
    if (!booked) {
      test(`${name}: it is there as it was`, async () => {
        const { form } = await begin(await phoneWith(kept.get(name)!))
        expect(seenIn(form, shows)).toEqual(shows)
      })
      continue
    }
    test.each(hasNoId ? WHEN.slice(0, 2) : WHEN)(
      `${name}: it comes back in doubt, and is booked once; the first try %s`,
      async (when) => {
        const phone = await phoneWith(kept.get(name)!)
        const before = booked(phone.world)
        if (when === 'has arrived') expect(await phone.arrive()).toBe('taken')
        const { form, send } = await begin(phone)
        const expected = when === 'has arrived' ? showsWhenArrived : shows
        expect(seenIn(form, expected)).toEqual(expected)
        await send()
        if (when === 'arrives late') await phone.arrive()
        expect(booked(phone.world) - before).toBe(1)
      },
    )
  }
}
