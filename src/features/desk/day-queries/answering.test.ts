/*
 * Plays out answering and closing a day against testApp, which stands in for the server. openDay
 * signs somebody in, reads the first day on the list and hands out what a test needs to build a
 * JawabState or a BandState on it. A test then disturbs the course of things: order makes calls
 * fail or asks questions anew, and calls made straight on seva play a colleague of whom the state
 * knows nothing. What counts afterwards is both what the state shows and what a new read of the
 * day gives.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { SawaalAsliSeva } from '#data/desk/day-queries/SawaalAsliSeva.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { BandState } from './BandState.ts'
import { JawabState, TYPED } from './JawabState.ts'

const MANAGER = '9000000003'
const OWNER = '9000000001'

/** Yesterday in the first shop, with six open questions. */
async function openDay(phone = MANAGER) {
  const given = testApp()
  await signIn(given, phone)
  const seva = given.app.get(SawaalAsliSeva)
  const { shopId, date } = (await seva.dinSuchi())![0]!
  const path = `/api/sales/day-queries/${shopId}/${date}`
  // Asks seva again at each call, whereas `day` below stays the day as it was first read; the
  // tests compare the two.
  const read = async () => (await seva.dinLao(shopId, date))!
  const day = await read()
  const keys = day.questions.map(({ key }) => key)
  // Each JawabState made here starts from that first `day`, so one made later in a test begins
  // with an outdated view.
  const answering = (start = 0, some = keys) => new JawabState(given.app, { seva, day, keys: some, start })
  return { ...given, seva, shopId, date, path, read, day, keys, answering }
}

test('the next open question is searched forward and around the end, and none is left at last', async () => {
  const { answering, read } = await openDay()
  // A start beyond the end is brought back to the last question: 99 becomes 5 with six keys.
  const jawab = answering(99)
  expect(jawab.index).toBe(5)
  jawab.moveTo(4)
  // Each row is where a save must lead: from 4 on to 5, from 5 around the end to 0, which counts
  // as going back (-1), and from 0 to 1. The index is also the text that is typed, so question 4
  // gets '5', question 5 gets '0' and question 0 gets '1'.
  for (const [index, direction] of [
    [5, 1],
    [0, -1],
    [1, 1],
  ]) {
    jawab.choose(TYPED)
    jawab.write('  ')
    // Spaces alone are no answer, so nothing is saved and the index stays.
    expect(await jawab.save()).toBe(false)
    jawab.write(` ${index} `)
    const saved = jawab.save()
    // A move during a save must not change where it ends: the index afterwards is the one in the
    // row, not 2.
    jawab.moveTo(2)
    expect(jawab.canSave).toBe(false)
    await saved
    expect(jawab).toMatchObject({ index, direction, choice: undefined, customText: '' })
  }
  // Questions 1, 2 and 3 are still open here; isLastOpen may be true only before the last of them
  // is saved.
  for (let left = 3; left > 0; left--) {
    expect([jawab.isLastOpen, jawab.finished]).toEqual([left === 1, false])
    jawab.choose(TYPED)
    jawab.write('1')
    await jawab.save()
  }
  expect(jawab.finished).toBe(true)
  expect((await read()).questions.map(({ answer }) => answer?.value)).toEqual(['1', '1', '1', '1', '5', '0'])
  // Going back to an answered question brings its stored answer back into the field. With no keys
  // there is no question at all.
  jawab.moveTo(0)
  expect([jawab.choice, jawab.customText, answering(0, []).question]).toEqual([TYPED, '1', undefined])
})

test('what isn’t saved stays chosen; a day that was closed meanwhile locks it', async () => {
  const { app, answering, order, path, seva, shopId, date, world, keys } = await openDay()
  const { configText } = app.get(Bhasha)
  const jawab = answering()
  jawab.choose(1)
  await order('fail', { path })
  expect(await jawab.save()).toBe(false)
  expect(jawab.saving.error).toBe(configText('dq.save_failed'))
  expect(jawab).toMatchObject({ index: 0, choice: 1, canSave: true })

  // A second app on the same world.fetch has a session of its own but the same server, so the
  // owner can close the day behind the manager's back.
  const owner = testApp({ fetch: world.fetch })
  await signIn({ app: owner.app, world }, OWNER)
  const ownersSeva = owner.app.get(SawaalAsliSeva)
  await ownersSeva.bandKaro(shopId, date, 'Inspection')
  expect(await jawab.save()).toBe(false)
  expect(jawab.saving.error).toBe(configText('dq.err.closed'))
  // The day may be brought up to date only after save has returned, hence the polling.
  await expect.poll(() => jawab.day.canAnswer).toBe(false)
  expect(jawab).toMatchObject({ index: 0, choice: 1, canSave: false })
  expect((await seva.dinLao(shopId, date))!.close?.closedBy).toBe('Ramesh Agarwal')

  // This one starts from the day as it was before the closing, with choice 1. The owner's answer 0
  // must take the place of that choice once the refused save has brought the day up to date.
  const late = answering()
  late.choose(1)
  await ownersSeva.jawabDo(shopId, date, keys[0]!, 0, '')
  expect(await late.save()).toBe(false)
  await expect.poll(() => late.choice).toBe(0)
})

test('an answer that arrived is saved, though the server’s reply was lost', async () => {
  const { answering, order, path, read } = await openDay()
  const jawab = answering()
  jawab.choose(TYPED)
  jawab.write('12')
  // With `cut` the server takes the answer and only its reply is lost, so a plain failure would be
  // the wrong thing to tell him.
  await order('fail', { path, method: 'POST', cut: true })
  expect(await jawab.save()).toBe(true)
  expect([jawab.index, (await read()).questions[0]!.answer?.value]).toEqual([1, '12'])
})

test('what a colleague has answered since is seen before it is answered anew', async () => {
  const { answering, order, path, read, seva, shopId, date, keys, clock } = await openDay()
  const jawab = answering()
  // Goes past jawab, whose own day still shows the question as open.
  await seva.jawabDo(shopId, date, keys[0]!, 1, '')
  jawab.choose(0)
  // The first save is held back and shows the colleague's 1 in place of his 0. Once he has seen
  // it, the same choice goes through and the index moves on.
  expect([await jawab.save(), jawab.choice, (await read()).questions[0]!.answer?.choice]).toEqual([false, 1, 1])
  jawab.choose(0)
  expect([await jawab.save(), jawab.index]).toEqual([true, 1])
  // His own answer may have arrived, though he was told otherwise: nobody else's is in its way.
  jawab.choose(0)
  // The reply is lost and the read after it fails too, so save can't find out whether choice 0
  // arrived and has to say false.
  await order('fail', { path, method: 'POST', cut: true })
  await order('fail', { path, method: 'GET' })
  expect(await jawab.save()).toBe(false)
  await clock.move(60_000)
  jawab.choose(1)
  expect([await jawab.save(), (await read()).questions[1]!.answer?.choice]).toEqual([true, 1])
})

test('a question that the desk asks anew under the finger isn’t taken for answered', async () => {
  const { answering, order, shopId, date, keys } = await openDay()
  const jawab = answering()
  jawab.choose(0)
  await jawab.save()
  // The key stays while text and options change, so the key alone can't tell whether the question
  // he saw is the one now asked.
  const [key, text, row] = [keys[1], 'How many?', 1]
  await order('questions', { shop_id: shopId, date, questions: [{ key, text, row, options: ['4', '6'] }] })
  jawab.choose(1)
  expect(await jawab.save()).toBe(false)
  expect(jawab).toMatchObject({ index: 1, choice: 1, question: { text, options: ['4', '6'] }, finished: false })
})

test('an answer that comes after another person has signed in changes nothing', async () => {
  const { answering, app } = await openDay()
  const jawab = answering()
  jawab.choose(0)
  // Not awaited yet: the session has to end while the answer is still on its way.
  const saved = jawab.save()
  await app.session.clearSession()
  await saved
  expect([jawab.index, jawab.day.questions[0]!.answer]).toEqual([0, undefined])
})

test('only the owner closes with open questions, with a reason', async () => {
  const manager = await openDay()
  // What openDay gives has `seva` and `day` in it, so it serves as the input of BandState as it
  // is.
  const blocked = new BandState(manager.app, manager)
  blocked.write('Inspection')
  expect([blocked.isBlocked, blocked.needsReason, blocked.canAct, await blocked.act()]).toEqual([
    true,
    false,
    false,
    undefined,
  ])

  const owner = await openDay(OWNER)
  const band = new BandState(owner.app, owner)
  // A reason this short isn't enough. The longer one is stored without the spaces around it.
  band.write(' no ')
  expect([band.needsReason, band.canAct]).toEqual([true, false])
  band.write(' Inspection ')
  expect(await band.act()).toMatchObject({ close: { overrideReason: 'Inspection', openAtClose: 6 } })
})

test('who answers questions but closes no days is told so once all are answered', async () => {
  const { app, seva } = await openDay('9000000004')
  // Promise.all keeps the order of the list, so the rows expected below match the days one by one.
  const days = await Promise.all((await seva.dinSuchi())!.map(({ shopId, date }) => seva.dinLao(shopId, date)))
  const bands = days.map((day) => new BandState(app, { seva, day: day! }))
  // Questions are open on the first two days, and the last one is closed.
  expect(bands.map((band) => [band.isBlocked, band.isForOthers, band.canAct])).toEqual([
    [true, false, false],
    [true, false, false],
    [false, true, false],
    [false, false, false],
  ])
})

test('a day is closed with the answers that were seen, not with those that a colleague has given since', async () => {
  const { app, seva, shopId, date, day, keys, read } = await openDay(OWNER)
  const band = new BandState(app, { seva, day })
  band.write('Inspection')
  // The band still holds the day with six open questions. Its first act therefore closes nothing
  // and shows the one new answer; the second closes with 6 - 1 = 5 open.
  await seva.jawabDo(shopId, date, keys[0]!, 1, '')
  expect([await band.act(), band.answered.length, (await read()).close]).toEqual([undefined, 1, undefined])
  expect(await band.act()).toMatchObject({ close: { openAtClose: 5 } })
})

test('a day that a colleague has closed isn’t closed once more: the owner may be opening it again', async () => {
  const { app, seva, shopId, date, day, sent } = await openDay(OWNER)
  const band = new BandState(app, { seva, day })
  band.write('Inspection')
  await seva.bandKaro(shopId, date, 'First')
  // Empties the record of calls in place, so that the colleague's own POST isn't counted below.
  sent.length = 0
  expect(await band.act()).toMatchObject({ close: { overrideReason: 'First' } })
  expect(sent.filter((call) => call.startsWith('POST'))).toEqual([])
})

test.each(['close', 'reopen'])(
  'when only the answer to a %s is lost, it is done and can’t be undone by a second tap',
  async (what) => {
    const { app, seva, order, path, shopId, date, read } = await openDay(OWNER)
    if (what === 'reopen') await seva.bandKaro(shopId, date, 'Inspection')
    // Read anew, because for a reopen the line above has just closed the day.
    const band = new BandState(app, { seva, day: await read() })
    band.write('Inspection')
    await order('fail', { path, method: 'POST', cut: true })
    expect(await band.act()).toMatchObject({ date })
    // Closing and reopening share one button, so a lost reply must not lead to a second act that
    // would turn the first one back.
    expect((await read()).close === undefined).toBe(what === 'reopen')
  },
)

test('with no line at all a close says so, and the reason stays', async () => {
  const { app, seva, day, order, path } = await openDay(OWNER)
  const band = new BandState(app, { seva, day })
  band.write('Inspection')
  // Names no method and fails nine times over, so that looking whether the close arrived fails as
  // well.
  await order('fail', { path, times: 9 })
  expect(await band.act()).toBeUndefined()
  expect(band.change.error).toBe(app.get(Bhasha).configText('dq.save_failed'))
  expect(band).toMatchObject({ day, reason: 'Inspection', canAct: true })
})

test('an answer counts as work until it is saved, and one that stands there already doesn’t', async () => {
  const { answering, read, seva, keys, app } = await openDay()
  const jawab = answering()
  expect(jawab.work.isUnsaved).toBe(false)
  jawab.choose(0)
  expect(jawab.work.isUnsaved).toBe(true)
  await jawab.save()
  expect(jawab.work.isUnsaved).toBe(false)
  // A state built on the answered day starts with choice 0 filled in, which is no unsaved work.
  const again = new JawabState(app, { seva, day: await read(), keys })
  expect([again.choice, again.work.isUnsaved]).toEqual([0, false])
})
