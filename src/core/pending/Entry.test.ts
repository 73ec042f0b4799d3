/*
 * Runs a small form and its `Entry` against a server in memory, and checks what its user reads
 * after each tap and what has been booked in the end. A test sets how the next requests end, taps,
 * and may let late requests arrive afterwards. Phone, clock and locks are test doubles that
 * outlive a restart of the app, so a later form can find what an earlier one has left. Many tests
 * start from an entry whose answer never came, as there a second try could book the same twice.
 */
import { expect, test, vi } from 'vitest'
import { testBoxes } from '#platform/boxes/testBoxes.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testLocks } from '#platform/locks/testLocks.ts'
import type { Platform } from '#platform/Platform.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { makeState } from '../makeState.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { settle } from '../testApp.ts'
import type { WrittenEntry } from './AlreadyWritten.ts'
import { answerWritten } from './answerWritten.ts'
import type { Booking } from './Booking.ts'
import { Entry } from './Entry.ts'
import type { EntryRules } from './EntryRules.ts'
import type { EntryPlace } from './KeptEntry.ts'
import { knownByList } from './knownByList.ts'
import { NOT_SAID } from './SureSave.ts'
import { typedIn } from './typedIn.ts'

/**
 * Just texts, so a kept request can come back from JSON without a `read`.
 */
interface Tip {
  readonly amount: string
  readonly day: string
}

/**
 * 'taken' books and says so. 'lost' books, but its answer tells nothing. 'late' books nothing
 * until `arrive`. 'offline' never leaves the phone. A number is the status of a failure, and
 * nothing is booked.
 */
type Way = 'taken' | 'lost' | 'late' | 'offline' | number

/** A server that books each id once, and the ways in which a request to it may end. */
function testBooks() {
  // What the list shows. A test may empty it, as if a colleague had removed the rows; `ids` still
  // knows what has been booked.
  const booked: { id: string; amount: string; day: string; by: string }[] = []
  const ids = new Map<string, string>()
  // Each waiting request holds the tip and id it was sent with, so a later correction in the form
  // doesn't change what arrives.
  const late: (() => void)[] = []
  const books = {
    booked,
    isListDown: false,
    way: 'taken' as Way,
    sent: [] as string[],
    // Runs before `way` is read and before anything is booked, so a test can let something happen
    // at the very moment a request leaves.
    beforeSend: () => {},
    // `splice(0)` empties the queue first: a second call has nothing left to deliver.
    arrive: () => {
      for (const one of late.splice(0)) one()
    },
  }
  const book = ({ amount, day }: Tip, id: string) => {
    // The id decides, not the content. A correction sent under the id of its first try is
    // therefore dropped if the first one is already in, and the other way round.
    if (ids.has(id)) return
    ids.set(id, amount)
    // The row gets a number of its own, so an entry can't be found in the list by the id it was
    // sent with.
    booked.push({ id: `${booked.length + 1}`, amount, day, by: 'me' })
  }
  // The list is searched by amount alone: a row of another day with the same amount is found, too.
  // While the list is down the answer is undefined, which means that nobody can say, and not that
  // nothing is there.
  const booking: Booking<Tip> = {
    ...knownByList<Tip>(async ({ amount }) =>
      books.isListDown ? undefined : booked.filter((one) => one.amount === amount),
    ),
    send: async (tip, id) => {
      books.beforeSend()
      const { way } = books
      // Returns before `sent` is added to, so `sent` holds just what has really left the phone.
      if (way === 'offline') return ApiResponse.notSent()
      books.sent.push(`${tip.amount}`)
      if (way === 'late') late.push(() => book(tip, id))
      if (way === 'taken' || way === 'lost') book(tip, id)
      if (way === 'taken') return new ApiResponse({ success: true, statusCode: 201 })
      // 'lost' and 'late' give the same answer, without a status: from the answer alone the form
      // can't tell whether it was booked.
      return new ApiResponse({ success: false, ...(typeof way === 'number' && { statusCode: way }) })
    },
  }
  // The spread copies `way`, `isListDown` and `beforeSend` as they are now. To change one of them
  // a test must set it on `books`; the arrays and `arrive` work from either.
  return { ...books, books, booking }
}

async function testForms(given: Partial<Platform> = {}) {
  const clock = testClock(new Date('2026-01-15T20:00+05:30'))
  const lifecycle = testLifecycle()
  const platform = testPlatform({ clock, lifecycle, ...given })
  const server = testBooks()
  // Another app on the same platform, signed in as the same user: what the boxes keep is there for
  // it, what the last app had in memory is not.
  const start = async () => {
    const app = new App(platform)
    await app.session.saveSession({
      token: 't',
      tenantId: 'shops',
      userId: 'me',
      userName: '',
      email: '',
      role: 'manager',
    })
    return app
  }
  // Replaced by `restart`. A form takes the app that is current when it is made, and stays with
  // it.
  let app = await start()
  class Form {
    amount = ''
    readonly entry: Entry<Tip>
    constructor(rules: Partial<EntryRules<Tip>> = {}) {
      this.entry = new Entry<Tip>(app, {
        form: 'tip',
        typed: typedIn(this, 'amount'),
        waits: true,
        day: {},
        request: (day) => ({ amount: this.amount, day: day.day }),
        ...server.booking,
        ...rules,
      })
      makeState(this, { entry: false })
    }
    type(amount: string) {
      this.amount = amount
    }
    tap = () => this.entry.save()
  }
  // Waits until what was kept is back in the fields. Tests about the moment before that use `new
  // Form()` instead.
  const open = async (rules?: Partial<EntryRules<Tip>>) => {
    const form = new Form(rules)
    await form.entry.ready
    return form
  }
  const restart = async () => {
    app = await start()
  }
  const amounts = () => server.booked.map(({ amount }) => amount)
  // Takes what `answerWritten` takes after the app. It speaks to the app of the moment, so after
  // `restart` it has to be called again.
  const answer = (...how: Parameters<typeof answerWritten> extends [unknown, ...infer How] ? How : never) =>
    answerWritten(app, ...how)
  return { clock, lifecycle, platform, ...server, open, restart, amounts, Form, answer }
}

/** Typed, sent, and no answer has come. */
async function inDoubt(way: Way = 'late', rules?: Partial<EntryRules<Tip>>) {
  // Leaves '7770' sent once under the form's id, with nothing in the books yet if `way` is 'late'.
  // Later requests are taken again, unless the test says otherwise.
  const phone = await testForms()
  const form = await phone.open(rules)
  form.type('7770')
  phone.books.way = way
  expect(await form.tap()).toBe('unknown')
  phone.books.way = 'taken'
  return { ...phone, form }
}

test.each<[Way, string, readonly string[]]>([
  ['taken', 'saved', ['250']],
  // The look finds it.
  ['lost', 'saved', ['250']],
  ['late', 'unknown', []],
  ['offline', 'refused', []],
  [422, 'refused', []],
  [409, 'refused', []],
  [408, 'unknown', []],
  [500, 'unknown', []],
])('a first try that ends with %s is %s', async (way, end, booked) => {
  const { books, open, amounts } = await testForms()
  books.way = way
  const form = await open()
  form.type('250')
  // A saved entry stays locked like one in doubt; only a refusal gives the fields back. 408 and
  // 500 don't count as a refusal, since the request may have been booked all the same.
  expect([await form.tap(), form.entry.saving.locked, amounts()]).toEqual([end, end !== 'refused', booked])
  expect(form.entry.known).toBe(end === 'unknown' ? 'missing' : undefined)
})

test('a conflict of a first try that has arrived is no refusal: its browser has sent it twice', async () => {
  const { booking, open, books } = await testForms()
  const send: typeof booking.send = async (...tip) => {
    // Books the tip first and then answers 409, so that the look after the conflict finds it.
    books.way = 'lost'
    await booking.send(...tip)
    return new ApiResponse({ success: false, statusCode: 409 })
  }
  const form = await open({ send })
  form.type('250')
  expect(await form.tap()).toBe('saved')
})

test('nothing leaves while nobody can say what is there already', async () => {
  const { books, open } = await testForms()
  books.isListDown = true
  const form = await open()
  form.type('250')
  // Not locked: nothing has left, so the next tap may start afresh once the list is back.
  expect([await form.tap(), books.sent, form.entry.saving.locked]).toEqual(['refused', [], false])
  books.isListDown = false
  expect(await form.tap()).toBe('saved')
})

test.each(['stays', 'leaves', 'leaves, on a full phone'])(
  'however late the first try arrives, it is booked once, whether its user %s',
  async (user) => {
    const boxes = testBoxes()
    const phone = await testForms({ boxes })
    if (user.includes('full')) {
      const box = boxes.open('typed_forms')
      // Nothing can be written to the box, so within the same app the next form must get the entry
      // in another way.
      box.put = () => Promise.reject(new Error('No room'))
    }
    let form = await phone.open()
    form.type('250')
    phone.books.way = 'late'
    expect(await form.tap()).toBe('unknown')
    if (user !== 'stays') form = await phone.open()
    expect([form.amount, form.entry.saving.state]).toEqual(['250', 'unknown'])
    phone.books.way = 'taken'
    expect(await form.tap()).toBe('saved')
    // The second try went out under the same id and is booked, so the first one now meets a known
    // id and adds nothing.
    phone.books.arrive()
    expect(phone.amounts()).toEqual(['250'])
    expect((await phone.open()).amount).toBe('')
  },
)

test('the phone looks and never sends; what it has found counts, also when a colleague has removed it since', async () => {
  const { books, booked, form } = await inDoubt()
  expect([await form.entry.look(), form.entry.known, books.sent.length]).toEqual([false, 'missing', 1])
  books.isListDown = true
  // 'missing' is taken back as soon as the list can't be read: an old look must not pass for what
  // is known now.
  expect([await form.entry.look(), form.entry.known]).toEqual([undefined, undefined])
  books.isListDown = false
  books.arrive()
  expect(await form.entry.look()).toBe(true)
  // The row is gone from the list, but the yes of the look before is remembered. Looking again
  // would find nothing and send it a second time.
  booked.length = 0
  expect([await form.tap(), books.sent.length]).toEqual(['saved', 1])
})

test('what he corrects is booked as he reads it', async () => {
  const { form, amounts, books } = await inDoubt()
  await form.entry.correct()
  expect(form.entry.saving.locked).toBe(false)
  form.type('777')
  expect([await form.tap(), amounts()]).toEqual(['saved', ['777']])
  // The correction went out under the id of the first try. So '7770', arriving after '777', is not
  // booked as a second entry.
  books.arrive()
  expect(amounts()).toEqual(['777'])
})

test.each(['before the correction leaves', 'after'])(
  'an earlier try arrives %s: the fields go back to it',
  async (when) => {
    const { form, amounts, books } = await inDoubt()
    await form.entry.correct()
    form.type('777')
    if (when === 'after') {
      books.way = 'late'
      expect(await form.tap()).toBe('unknown')
      books.way = 'taken'
    }
    // In the second case both tries are waiting. They arrive in the order they were sent: '7770'
    // is booked, and '777' is dropped for its known id.
    books.arrive()
    // The first tap doesn't say 'saved' yet, because what was booked isn't what he had typed last.
    // He sees the old amount in the fields first, and the next tap ends it.
    expect([await form.tap(), form.entry.known, form.amount]).toEqual(['unknown', 'cameAsFirst', '7770'])
    expect([await form.tap(), amounts()]).toEqual(['saved', ['7770']])
  },
)

test('who has corrected nothing but the day reads that the first try came, on its own', async () => {
  const { form, books } = await inDoubt()
  await form.entry.correct()
  // The amount stays '7770', so the day is the one difference. The try that arrives is of the
  // 15th, and the form has to go back from the 12th to that.
  form.entry.day.choose('2026-01-12')
  books.arrive()
  expect([await form.tap(), form.entry.known, form.entry.day.day]).toEqual(['unknown', 'cameAsFirst', '2026-01-15'])
})

test('a correction is taken, and nobody can say whether it or the first try: he reads no end before that is known', async () => {
  const { form, books } = await inDoubt('late')
  await form.entry.correct()
  form.type('777')
  const { arrive } = books
  // The first one arrives right before the second, and then the list can't be had.
  books.beforeSend = () => {
    arrive()
    // Then '777' meets a known id: the server answers with success, but has booked '7770'. With
    // the list down nothing shows this, so the success alone must not be called saved.
    books.isListDown = true
  }
  expect([await form.tap(), form.entry.known]).toEqual(['unknown', undefined])
  books.isListDown = false
  expect([await form.entry.look(), form.entry.known, form.amount]).toEqual([true, 'cameAsFirst', '7770'])
})

test.each<[string, Partial<ReturnType<typeof testBooks>['books']>, Partial<EntryRules<Tip>>]>([
  ['nobody can look', { isListDown: true }, {}],
  ['the question isn’t answered', {}, { ask: async () => ApiResponse.notSent(NOT_SAID) }],
  ['making it fails', {}, { request: () => Promise.reject(new Error('a fault of ours')) }],
  ['the phone is offline', { way: 'offline' }, {}],
])('a correction that never left is no doubt: %s', async (_, books, rules) => {
  // Read anew at each call, so the first try goes out undisturbed and the fault begins with the
  // correction.
  let now: typeof rules = {}
  let typed = '7770'
  const phone = await inDoubt('late', {
    ask: async (...given) => now.ask?.(...given),
    request: (day, wasSent) => now.request?.(day, wasSent) ?? { amount: typed, day: day.day },
  })
  const { form } = phone
  await form.entry.correct()
  typed = '777'
  form.type(typed)
  now = rules
  Object.assign(phone.books, books)
  // Refused and not locked, though the first try is still under way: the correction itself has not
  // left, so it adds no doubt and he can go on typing.
  expect([await form.tap(), form.entry.saving.locked]).toEqual(['refused', false])
  now = {}
  Object.assign(phone.books, { isListDown: false, way: 'taken' })
  expect([await form.tap(), phone.amounts()]).toEqual(['saved', ['777']])
})

test('after a no to the second try the first may still come, and isn’t sent as another one', async () => {
  const { books, form, amounts } = await inDoubt()
  books.way = 429
  expect(await form.tap()).toBe('unknown')
  books.way = 422
  // 429 leaves the second try in doubt, while 422 is a plain no and gives the fields back. Neither
  // says anything about the first try, which is still waiting.
  expect([await form.tap(), form.entry.saving.locked]).toEqual(['refused', false])
  books.way = 'taken'
  form.type('777')
  expect(await form.tap()).toBe('saved')
  books.arrive()
  // Just '777': it kept the id of the first try, so the late '7770' is dropped. A new id here
  // would have booked both.
  expect(amounts()).toEqual(['777'])
})

test('a refused one is over: what he corrects is another entry, and goes out under another id', async () => {
  const { books, open } = await testForms()
  const form = await open()
  form.type('250')
  books.way = 422
  const { id } = form.entry
  await form.tap()
  // Here the one and only try was refused, so nothing can arrive later and the old id needn't be
  // kept.
  expect(form.entry.id).not.toBe(id)
})

test('what is thrown away is in no form any more', async () => {
  const { open, restart, booked } = await inDoubt()
  await restart()
  const form = await open({ day: { kept: '2026-01-10' } })
  await form.entry.drop()
  expect([form.amount, form.entry.saving.state, (await open()).amount]).toEqual(['', 'idle', ''])
  form.type('5')
  // The day is the one the form was opened with, not the 15th of the entry he has thrown away.
  expect([await form.tap(), booked]).toMatchObject(['saved', [{ day: '2026-01-10' }]])
})

test('what he corrects is there again after a crash, and gone once he has closed its form', async () => {
  const { open, form, restart, lifecycle } = await inDoubt('late', { waits: false })
  const close = form.entry.keepOnLeaving()
  await form.entry.correct()
  // The page goes away without the form being closed, as in a crash. What is kept must then still
  // come back.
  lifecycle.leave()
  await restart()
  expect((await open({ waits: false })).amount).toBe('7770')
  close()
  await settle()
  expect((await open({ waits: false })).amount).toBe('')
})

test.each(['left', 'refused'])(
  'a correction that was %s leaves what is offered again in doubt, and all of it counts once',
  async (how) => {
    const rules = { waits: false, isOffered: true }
    const { open, form, books, amounts } = await inDoubt('late', rules)
    const close = form.entry.keepOnLeaving()
    await form.entry.correct()
    form.type('777')
    books.way = 422
    if (how === 'refused') expect(await form.tap()).toBe('refused')
    close()
    await settle()
    const next = await open(rules)
    // Not '777': what comes back is the request that has left and may still arrive, under its own
    // id. The correction goes with its form.
    expect([next.amount, next.entry.saving.state, next.entry.id]).toEqual(['7770', 'unknown', form.entry.id])
    books.way = 'taken'
    expect(await next.tap()).toBe('saved')
    books.arrive()
    expect(amounts()).toEqual(['7770'])
  },
)

test('where no list shows it, it goes out again as it was, and counts by its id', async () => {
  // Without a look nothing could show which of two versions has arrived, so it can't be corrected
  // while in doubt.
  const { form, amounts, books } = await inDoubt('late', { look: undefined })
  expect([form.entry.known, form.entry.mayCorrect, await form.entry.look()]).toEqual([undefined, false, undefined])
  books.way = 422
  expect(await form.tap()).toBe('refused')
  books.way = 'taken'
  form.type('777')
  expect(await form.tap()).toBe('saved')
  books.arrive()
  // The refusal gave the fields back, but '777' still went out under the id of the first try,
  // which is why the late one doesn't count.
  expect(amounts()).toEqual(['777'])
})

const since = '2026-01-15T09:00:00.000Z'
test.each([
  [
    'a request',
    'pending_writes',
    'tip|shops/me|',
    { id: 'a', since, known: [], entry: { amount: '250', day: '2026-01-14' } },
  ],
  [
    'what was typed',
    'typed_forms',
    'me:tip',
    { id: 'a', savedAt: since, before: [{ id: '0' }], typed: { amount: '250', day: '2026-01-14' } },
  ],
  [
    'a draft of its own',
    'tips',
    'me:shop',
    { id: 'a', savedAt: since, isSent: true, amount: '250', day: '2026-01-14' },
  ],
])(
  'an older version has left %s: it comes back in doubt, of its own day, and is told when nobody can read it',
  async (_, box, key, record) => {
    // The first says how to read the fields of a request that lies under this name, the second
    // names a separate box and the name used there.
    const older: EntryRules<Tip>['older'] = [
      { name: 'tip', place: '', typed: ({ amount, day }: Tip) => ({ amount, day }) },
      { box: 'tips', name: 'shop' },
    ]
    const { platform, open, booked } = await testForms()
    const lying = platform.boxes.open(box)
    await lying.put(key, JSON.stringify(record))
    const form = await open({ older })
    expect([form.amount, form.entry.saving.state, form.entry.day.day]).toEqual(['250', 'unknown', '2026-01-14'])
    // Booked for the 14th, the day in the record, while the clock stands at the 15th.
    expect([await form.tap(), booked]).toEqual(['saved', [{ id: '1', amount: '250', day: '2026-01-14', by: 'me' }]])
    expect((await open({ older })).amount).toBe('')
    // A record with no id and no fields can't be brought back. The first form that meets it tells
    // of the loss, the next one doesn't tell it again.
    await lying.put(key, '{}')
    expect([await open({ older }), await open({ older })].map(({ entry }) => entry.saving.hasLostEarlier)).toEqual([
      true,
      false,
    ])
  },
)

test('where only its user can tell, he is shown what to compare, and says it', async () => {
  const there = ['200']
  const look: Booking<Tip>['look'] = async (_, { before }) => (before?.join() === there.join() ? false : there.join())
  // `before` must give a copy: the test changes `there` in place, and with the same array the look
  // would find no difference.
  const { form, amounts } = await inDoubt('late', { before: async () => [...there], look })
  there[0] = '201'
  expect([await form.tap(), form.entry.known]).toEqual(['unknown', { toCompare: '201' }])
  await form.entry.say(false)
  expect(form.entry.known).toBe('missing')
  // His no counts like a look that found nothing, so the tap sends it again and it is booked.
  expect([await form.tap(), amounts()]).toEqual(['saved', ['7770']])

  const other = await inDoubt('late', { before: async () => [...there], look })
  there[0] = '202'
  await other.form.entry.look()
  await other.form.entry.say(true)
  // His yes ends it without another request: the books stay empty, since the late one hasn't
  // arrived here.
  expect([await other.form.tap(), other.amounts()]).toEqual(['saved', []])
})

test('a yes to what he has corrected may be about his first try: he is asked before it is called saved', async () => {
  let hasMoved = false
  const look: Booking<Tip>['look'] = async ({ amount }) => (hasMoved && amount === '7770' ? 'Now 7770' : false)
  const { form, books } = await inDoubt('late', { look })
  await form.entry.correct()
  form.type('777')
  books.beforeSend = () => {
    // The list changes only when the correction leaves. The server takes '777', but now there is a
    // sign that '7770' may have come instead, and the success can't settle which.
    hasMoved = true
  }
  expect([await form.tap(), form.entry.known]).toEqual(['unknown', { toCompare: 'Now 7770' }])
  await form.entry.say(true)
  expect([form.entry.known, form.amount, await form.tap()]).toEqual(['cameAsFirst', '7770', 'saved'])
})

test('a form begins with the oldest that may have arrived, else with the newest half typed; what is typed meanwhile stays', async () => {
  const { open, Form, clock, form, restart } = await inDoubt()
  const busy = new Form()
  busy.type('1')
  // He typed before the form was ready, so the entry in doubt is not put over his '1', and waits
  // for the next form.
  await busy.entry.ready
  expect([busy.amount, busy.entry.saving.state]).toEqual(['1', 'idle'])
  await clock.move(1000)
  await restart()
  const next = await open()
  // The one in doubt goes first, though '1' was typed later. Only when it is dropped does the
  // half-typed one get its turn, and 25 hours later that is gone as well.
  expect([next.amount, next.entry.saving.state, next.entry.id]).toEqual(['7770', 'unknown', form.entry.id])
  await next.entry.drop()
  expect((await open()).amount).toBe('1')
  await clock.move(25 * 3_600_000)
  expect((await open()).amount).toBe('')
})

test('what comes back during a tap isn’t sent unseen', async () => {
  const { Form, books } = await inDoubt()
  const next = new Form()
  // The tap came before the form was ready and filled it with '7770'. He hasn't seen that yet, so
  // the tap does nothing; the one request is that of the first form.
  expect([await next.tap(), next.entry.saving.state, books.sent.length]).toEqual([undefined, 'unknown', 1])
})

test('a letter of this very tick is kept when its page goes; a settled entry isn’t written again', async () => {
  const { open, Form, clock } = await testForms()
  const form = await open()
  const end = form.entry.keepOnLeaving()
  await settle()
  form.type('2')
  // No pause between letter and closing: the closing has to write what is in the fields itself.
  end()
  expect((await open()).amount).toBe('2')
  const next = await open()
  next.type('25')
  const leave = next.entry.keepOnLeaving()
  expect(await next.tap()).toBe('saved')
  leave()
  // Leaves time for a delayed write, which would bring the saved '25' back into the next form.
  await clock.move(5000)
  expect((await open()).amount).toBe('')
  // Before the form's fields are observed.
  const early = new Form()
  early.type('3')
  early.entry.keepOnLeaving()()
  await settle()
  expect((await open()).amount).toBe('3')
})

test('what is typed after a second page of the form has closed outlives a crash, too', async () => {
  const { open, restart, clock } = await testForms()
  const form = await open()
  form.entry.keepOnLeaving()
  // Opened and closed at once. The first page is still open, so keeping must go on for it.
  form.entry.keepOnLeaving()()
  form.type('25')
  await clock.move(1000)
  await restart()
  expect((await open()).amount).toBe('25')
})

test('two taps before the form is ready are one', async () => {
  const { Form, books } = await testForms()
  const form = new Form()
  form.type('250')
  // The second tap comes while the first still waits for the form. It answers undefined and sends
  // nothing.
  expect(await Promise.all([form.tap(), form.tap()])).toEqual(['saved', undefined])
  expect(books.sent).toEqual(['250'])
})

test('what another window has sent, or ended, isn’t sent from here', async () => {
  const { open, books, amounts } = await testForms()
  const first = await open()
  first.type('250')
  const end = first.entry.keepOnLeaving()
  // Closing writes the draft, so the second form opens with the same entry, as another window
  // would.
  end()
  const second = await open()
  expect(second.amount).toBe('250')
  expect(await first.tap()).toBe('saved')
  second.type('2500')
  // The entry has been booked from the first form. What is typed on here still belongs to it, so
  // it must not go out as a second one.
  expect([await second.tap(), second.entry.isElsewhere]).toEqual(['refused', true])
  expect((await open()).amount).toBe('')

  books.way = 'late'
  const third = await open()
  third.type('7')
  await third.tap()
  const fourth = await open()
  // Dropped in one window, it is over in the other one too, even though nothing was booked.
  await third.entry.drop()
  books.way = 'taken'
  expect([await fourth.tap(), fourth.entry.isElsewhere, amounts()]).toEqual(['refused', true, ['250']])
})

test('a refused lock means that nothing has left', async () => {
  const locks = testLocks()
  const { exclusive } = locks
  // Only the locks of entries fail. The others go to the original, taken out beforehand so that
  // this doesn't call itself.
  locks.exclusive = (name, step) =>
    name.startsWith('entry:') ? Promise.reject(new Error('No locks here')) : exclusive(name, step)
  const { open, books } = await testForms({ locks })
  const form = await open()
  form.type('250')
  expect([await form.tap(), books.sent]).toEqual(['refused', []])
})

test('a view that fails over it doesn’t make a saved entry unsaved', async () => {
  const { open } = await testForms()
  const onSaved = vi.fn(() => {
    throw new Error('a fault of ours')
  })
  const form = await open({ onSaved })
  form.type('250')
  expect(await form.tap()).toBe('saved')
  expect(onSaved).toHaveBeenCalledOnce()
})

test('its day is that of the first letter, and an empty form goes on with the clock', async () => {
  const { open, clock, booked } = await testForms()
  const at = (time: string) => clock.set(new Date(`2026-01-${time}+05:30`))
  // Opens a form on the 15th at 10:00, types one letter at `typed`, sends at `sent`, and gives the
  // day of the month that was booked.
  const day = async (day: EntryRules<Tip>['day'], typed: string, sent: string, chosen?: '2026-01-10') => {
    at('15T10:00')
    const form = await open({ day, waits: false })
    if (chosen) form.entry.day.choose(chosen)
    at(typed)
    form.type('1')
    // Lets the entry notice the first letter while the clock still shows `typed`.
    await settle()
    at(sent)
    await form.tap()
    return booked.at(-1)!.day.slice(8)
  }
  expect(await day({}, '15T23:50', '16T10:00')).toBe('15')
  // Three in the morning still belongs to the evening before; at nine it is the new day.
  expect(await day({}, '16T03:00', '16T10:00')).toBe('15')
  expect(await day({}, '16T09:00', '17T10:00')).toBe('16')
  expect(await day({ whenSent: true }, '15T23:50', '16T10:00')).toBe('16')
  // Chosen, it holds for its evening; once something is typed, for good.
  expect(await day({ whenSent: true }, '15T23:50', '16T10:00', '2026-01-10')).toBe('10')
  // Chosen on the 15th, but nothing was typed until the next morning: the choice has lapsed, and
  // the letter's own day counts.
  expect(await day({}, '16T09:00', '16T10:00', '2026-01-10')).toBe('16')
})

test('a form that keeps its own drafts writes what has left, and nothing half typed', async () => {
  const written: unknown[] = []
  const place: EntryPlace<Tip, readonly string[]> = {
    key: 'own',
    // Notes whether the entry is in doubt and how many tries it has; undefined means that the
    // place is cleared.
    write: async (kept) => void written.push(kept && [kept.isInDoubt, kept.tries.length]),
    idThere: async () => undefined,
  }
  const { open, books } = await testForms()
  const form = await open({ place })
  form.type('250')
  form.entry.keepOnLeaving()()
  await settle()
  expect(written).toEqual([])
  books.way = 'late'
  await form.tap()
  await form.entry.correct()
  form.type('25')
  books.way = 'taken'
  await form.tap()
  // In order: the late first try, the correction that opens the fields, the second try leaving,
  // and the end once it is saved. Beginning anew writes nothing more.
  expect(written).toEqual([[true, 1], [false, 1], [true, 2], undefined])
  form.entry.beginAnew()
  expect(written.length).toBe(4)
})

/** What a colleague has written, whatever is entered. */
const around: EntryRules<Tip>['around'] = async ({ amount }) => {
  return { mine: { amount: Number(amount) }, there: [{ id: 'his', details: [], isLikely: true }] }
}

test('"the same" sends nothing, and the next form offers the way back: then it goes out unasked', async () => {
  const { open, restart, books, amounts, answer } = await testForms()
  const asked = answer(true)
  const form = await open({ around, waits: false })
  const leave = form.entry.keepOnLeaving()
  form.type('250')
  // Refused without a refusal to show: he has decided this himself, and no server has said no.
  expect([await form.tap(), form.entry.saving.refusal, books.sent]).toEqual(['refused', undefined, []])
  expect(form.entry.saving.there).toMatchObject({ same: [{ id: 'his' }], rest: 0 })
  // The closing form writes once more.
  leave()
  await settle()
  await restart()
  // The new app needs its own answer. `asked` still counts the questions of the first one.
  answer(false)
  const next = await open({ around, waits: false })
  expect(next.amount).toBe('')
  await next.entry.takeAside()
  expect([next.amount, next.entry.id]).toEqual(['250', form.entry.id])
  expect([await next.tap(), amounts(), asked.length]).toEqual(['saved', ['250'], 1])
  expect((await open({ around, waits: false })).entry.hasAside).toBe(false)
})

test('a form that stays open for the next one leaves the way back to the next form', async () => {
  const { open, answer } = await testForms()
  answer(true)
  const form = await open({ around })
  form.type('250')
  await form.tap()
  form.entry.beginAnew()
  form.type('')
  const next = await open({ around })
  expect([next.amount, next.entry.hasAside]).toEqual(['', true])
})

test('"the same" of an entry in doubt: its first try may still come, and brought back it counts once', async () => {
  const { form, open, arrive, amounts, answer, books } = await inDoubt('late', {
    // Nothing is there at the first try, so it leaves without a question. The colleague's entry
    // shows up only once there is a try that may have arrived.
    around: async (tip, first) => (first ? around(tip) : { mine: {}, there: [] }),
  })
  answer(true)
  expect([await form.tap(), books.sent.length]).toEqual(['refused', 1])
  const next = await open({ around })
  await next.entry.takeAside()
  arrive()
  // The first try arrived while the entry was set aside. Brought back, it is found in the books
  // and not sent again.
  expect([await next.tap(), amounts()]).toEqual(['saved', ['7770']])
})

test('what he has entered by another door since a lost try is asked about, before it goes again and before its correction', async () => {
  const own = (at: string): WrittenEntry => ({ id: at, amount: 7770, details: [], isOwn: true, at: new Date(at) })
  // The first try left at 20:00. What he wrote at 10:00 can't be a repeat of it and isn't asked
  // about; what he wrote at 21:00 may be.
  const there = [own('2026-01-15T10:00+05:30'), own('2026-01-15T21:00+05:30')]
  const rules = { around: async ({ amount }: Tip) => ({ mine: { amount: Number(amount) }, there }) }
  const { form, answer, books } = await inDoubt('late', rules)
  const asked = answer(undefined)
  await form.tap()
  await form.entry.correct()
  await form.tap()
  // Asked twice, for the repeat and for the correction, each time about the later one alone. It is
  // no longer marked as his own, so that it is judged like any other.
  expect(asked.map(({ there }) => there)).toEqual([1, 2].map(() => [{ ...there[1], isOwn: false }]))
  expect(books.sent.length).toBe(1)
})

test('who has told two apart isn’t asked again after a refusal; nor is anything sent while he leaves it open', async () => {
  const { open, books, answer } = await testForms()
  answer(undefined)
  const form = await open({ around })
  form.type('250')
  expect([await form.tap(), form.entry.saving.refusal, books.sent]).toEqual(['refused', undefined, []])
  const asked = answer(false)
  books.way = 422
  expect(await form.tap()).toBe('refused')
  books.way = 'taken'
  // One question for two tries: having told the two apart outlasts the refusal.
  expect([await form.tap(), asked.length]).toEqual(['saved', 1])
})

test('what the books have in part is taken out, and he goes on with the rest', async () => {
  const { open, amounts, answer } = await testForms()
  answer(({ id }) => id === 'his')
  // One entry of 100 is the same, so 250 - 100 = 150 remains to be entered.
  const rest = (same: readonly WrittenEntry[]) => 250 - 100 * same.length
  const isPart: typeof around = async (tip) => {
    const { there, mine } = (await around(tip)) as { there: WrittenEntry[]; mine: object }
    // At '150' the books show nothing more that is like it, so the second tap goes out without a
    // question.
    return { mine, there: tip.amount === '250' ? there : [], rest }
  }
  const form = await open({ around: isPart, takeOut: (same) => form.type(`${rest(same)}`) })
  form.type('250')
  // The first tap sends nothing. It puts the rest into the field, where he sees it before he taps
  // again.
  expect([await form.tap(), form.amount, form.entry.saving.there?.rest]).toEqual(['refused', '150', 150])
  expect([await form.tap(), amounts()]).toEqual(['saved', ['150']])
})
