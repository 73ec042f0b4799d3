/*
 * Runs DailyDeclarationService against the test backend and checks what is recorded, what stays
 * kept on the phone and which outcome the caller gets. Each test starts from phone(), which signs
 * a person in and hands out helpers bound to one sales group and to yesterday. Tests then spoil an
 * answer by order('fail', …) just before the call that is to meet it. The counts of reports and
 * notices are compared with those taken earlier in the same test, since the backend may already
 * hold some.
 */
import { expect, test } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { Declarations } from '#backend/chat/Declarations.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { testBoxes } from '#platform/boxes/testBoxes.ts'
import type { Platform } from '#platform/Platform.ts'
import { DailyDeclarationService } from './DailyDeclarationService.ts'
import { DeclDraft } from './DeclDraft.ts'

const POST = { path: '/api/chat/groups', method: 'POST' }
const [MANAGER, ASSISTANT, SALESMAN] = ['9000000003', '9000000004', '9000000006'] as const

async function phone(person: string = SALESMAN, given: Partial<Platform> = {}) {
  const all = testApp(given)
  await signIn(all, person)
  const { world, app, platform } = all
  const group = world.get(Chats).groups.find(({ form }) => form.profile === 'sales')!
  const shopId = group.form.shopId!
  const yesterday = addDays(businessToday(all.clock.now()), -1)
  // Tests hold on to this and read its length again after a submit, so it has to be the backend's
  // own growing array, not a copy.
  const reports = world.get(Declarations).all
  const draft = (cashReceived: number, expectedVersion?: number) =>
    new DeclDraft({
      shopId,
      businessDate: yesterday,
      cashReceived,
      digital: new Map([['upi', 5000]]),
      expenses: [{ purpose: 'Auto', amount: 300, method: 'cash' }],
      handedOver: 0,
      countLink: undefined,
      note: ' ',
      expectedVersion,
    })
  // The prefix covers both recorded and reviewed notices, so the review test can count with it
  // too.
  const notices = () => group.messages.filter(({ message_key }) => message_key?.startsWith('daily_declaration')).length
  const service = app.get(DailyDeclarationService)
  const submit = async (...given: Parameters<typeof draft>) => (await service.submit(group.id, draft(...given))).outcome
  const kept = async () =>
    (await platform.boxes.open(PENDING_WRITES_BOX).withPrefix('daily-declaration-pending-v1/')).length
  // Has to match the key under which the service keeps a report. Otherwise the spoilt entry would
  // lie unread beside the real one, and its test would pass without testing anything.
  const key = () =>
    `daily-declaration-pending-v1/${app.session.getTenantId()}/${app.session.getUserId()}/${shopId}/${yesterday}`
  return { ...all, group, reports, draft, notices, service, submit, kept, key }
}

test('after a lost answer the same report is recorded once; other figures are another report', async () => {
  const { order, submit, reports, notices, kept } = await phone()
  const [before, told] = [reports.length, notices()]
  // The request arrives and only its answer is lost: the backend has the report, while the phone
  // must keep its own copy.
  await order('fail', { ...POST, cut: true })
  expect([await submit(100), await kept()]).toEqual(['uncertain', 1])
  expect([await submit(100), await kept()]).toEqual(['recorded', 0])
  expect([reports.length, notices()]).toEqual([before + 1, told + 1])

  await order('fail', { ...POST, cut: true })
  // This one is recorded too, as version 2. The next submit still expects version 1 and has other
  // figures, so it conflicts; only 300 on version 2 goes through. That makes three reports in all.
  expect(await submit(200, 1)).toBe('uncertain')
  expect([await submit(300, 1), await kept()]).toEqual(['versionConflict', 0])
  expect([await submit(300, 2), reports.length]).toEqual(['recorded', before + 3])
})

test('a report that his other phone has replaced since a lost answer isn’t told as recorded', async () => {
  const { order, submit, reports, world, group } = await phone()
  await order('fail', { ...POST, cut: true })
  expect(await submit(100)).toBe('uncertain')
  const { person, body } = reports.at(-1)!
  // It expects version 1, the one whose answer was lost, and so becomes version 2. Repeating the
  // first report must then not count as recorded, although the server did once take it.
  const newer = { ...body, client_declaration_id: 'other phone', cash_received_paise: 200, expected_version: 1 }
  world.get(Declarations).record(person, group, newer)
  expect([await submit(100), await submit(100, 2)]).toEqual(['versionConflict', 'recorded'])
})

test('only an answer about this very report proves it', async () => {
  const { order, submit, service, group, draft, kept } = await phone()
  const { receipt } = await service.submit(group.id, draft(100))
  // Version 2 is what a submit on version 1 would get, but the cash differs. Status 200 alone must
  // not clear the kept entry.
  const other = { ...receipt!.json, version: 2, cash_received_paise: 101 }
  await order('fail', { ...POST, status: 200, body: { state: 'declaration_recorded_only', receipt: other } })
  expect([await submit(100, 1), await kept()]).toEqual(['uncertain', 1])
  for (const [status, outcome] of [
    [422, 'invalid'],
    [405, 'notAvailable'],
    [403, 'forbidden'],
  ] as const) {
    // Unlike a lost answer, each of these is a definite refusal, so nothing stays kept.
    await order('fail', { ...POST, status })
    expect([await submit(100, 1), await kept()]).toEqual([outcome, 0])
  }
})

test('what the phone can’t read gives way; what it can’t write is not sent', async () => {
  const { platform, submit, key } = await phone()
  await platform.boxes.open(PENDING_WRITES_BOX).put(key(), 'spoilt')
  expect(await submit(100)).toBe('recorded')

  const boxes = testBoxes()
  // Taken out before boxes.open is replaced; calling boxes.open inside the replacement would call
  // itself without end.
  const { open } = boxes
  boxes.open = (name) => ({ ...open(name), put: () => Promise.reject(new Error('The disk is full')) })
  const full = await phone(SALESMAN, { boxes })
  const before = full.sent.length
  expect([await full.submit(100), full.sent.length]).toEqual(['uncertain', before])
})

test('nothing goes out, or lands, in another person’s name', async () => {
  const { app, service, group, draft, reports, ...all } = await phone()
  // Read before the second sign-in: the submit below must carry the generation in which the draft
  // was begun.
  const { generation } = app.session
  await signIn({ app, ...all }, MANAGER)
  const before = reports.length
  expect(await service.submit(group.id, draft(100), generation)).toEqual({ outcome: 'sessionChanged' })
  expect(reports).toHaveLength(before)
})

test('a review reaches the server once; an assistant manager and the writer himself are refused', async () => {
  const { service, group, clock, order, notices, app, ...all } = await phone(MANAGER)
  const { receipts } = await service.list(group.id, addDays(businessToday(clock.now()), -3))
  const [imran, own] = [receipts.find(({ actorName }) => actorName.startsWith('Imran'))!, receipts.at(-1)!]
  const decision = { isSeen: false, note: ' Why? ', clientReviewId: crypto.randomUUID() }
  const told = notices()
  await order('fail', { ...POST, cut: true })
  expect(await service.review(group.id, imran, decision)).toBe('uncertain')
  // The same clientReviewId as in the lost attempt makes this a repeat, so only one notice is
  // added.
  expect(await service.review(group.id, imran, decision)).toBe('recorded')
  expect(notices()).toBe(told + 1)
  expect(await service.review(group.id, own, decision)).toBe('forbidden')
  // A new id, so that this isn't taken for a repeat of the decision recorded above.
  expect(await service.review(group.id, receipts[0]!, { ...decision, clientReviewId: 'x' })).toBe('versionConflict')
  await signIn({ app, ...all }, ASSISTANT)
  expect(await service.review(group.id, imran, { ...decision, clientReviewId: 'y' })).toBe('forbidden')
})
