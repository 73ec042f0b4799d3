/*
 * Checks in a browser what a form does while its save is under way, refused, in doubt or found in
 * the books. Expense, SentElsewhere and Payment are small forms around a bare SureSave; Tip and
 * TipForm use a whole Entry with a list to look in. The answers come from functions, promises and
 * arrays that the tests hold, so a test decides what is heard and when. pageStack is shared by the
 * tests, so what one of them opens there it also closes.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { App } from '#core/App.ts'
import { nextTask } from '#core/async/nextTask.ts'
import { Work } from '#core/drafts/Work.ts'
import { makeState } from '#core/makeState.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { Entry } from '#core/pending/Entry.ts'
import { knownByList } from '#core/pending/knownByList.ts'
import { SENT_ELSEWHERE, SureSave } from '#core/pending/SureSave.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { testView } from '#kit/testView.tsx'
import { lendQuestion } from '#kit/written/lendQuestion.ts'
import { useApp } from '#l10n/useApp.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { V2Field } from '../controls/Field.tsx'
import { askToLeave } from '../stack/askToLeave.ts'
import { pageStack } from '../stack/PageStack.ts'
import { SureButton, SureFields } from './SureForm.tsx'
import { useTyped } from './useTyped.ts'

/**
 * No status, and no word on whether it arrived: this puts the save at 'unknown', where the fields
 * are locked.
 */
const noAnswer = async () => new ApiResponse({ success: false })

/**
 * The second function given to `save` finds nothing done, so the save stays in doubt. With
 * work="none" the 250 isn't counted as something typed.
 */
function Expense() {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app))
  return (
    <>
      <SureFields of={saving} work="none">
        <V2Field label="Amount" value="250" />
      </SureFields>
      <SureButton of={saving} label="Save" onSave={() => saving.save(noAnswer, async () => ({ isDone: false }))} />
    </>
  )
}

test('what may have arrived is locked, and whoever leaves it is told', async () => {
  const { redraw } = testView(<Expense />)
  await page.getByRole('button', { name: 'Save' }).click()
  await expect.element(page.getByRole('alert')).toBeVisible()
  await expect.element(page.getByRole('textbox')).toBeDisabled()
  await expect.element(page.getByRole('button', { name: 'Check again' })).toBeEnabled()
  // Taking the form away runs the cleanup in SureButton, and that is what brings the warning.
  redraw(null)
  await expect.element(page.getByText(/Look in the list before you enter it again/)).toBeVisible()
})

/**
 * `refused` has words for every refusal, and a form's own words go before the common ones. The
 * common text can therefore appear only if SureButton doesn't ask `refused` about SENT_ELSEWHERE.
 */
function SentElsewhere() {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app))
  const save = () =>
    saving.save(
      async () => ApiResponse.notSent(SENT_ELSEWHERE),
      async () => ({ isDone: false }),
    )
  return <SureButton of={saving} label="Save" refused={() => 'It has failed'} onSave={save} />
}

test('what another window has sent is called no failure, whatever the form says of one', async () => {
  testView(<SentElsewhere />)
  await page.getByRole('button', { name: 'Save' }).click()
  await expect.element(page.getByText(/An entry was already sent/)).toBeVisible()
})

const answer = {
  refused: new ApiResponse({ success: false, statusCode: 422 }),
  saved: new ApiResponse({ success: true }),
}

/**
 * Each save takes the next promise out of the array it was given. A second Payment with the same
 * array goes on where the first stopped: two answers for the first form, the third for the one
 * after it.
 */
function Payment({ answers }: { answers: Promise<ApiResponse>[] }) {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app))
  const { field, work } = useTyped({ amount: '' })
  const save = () =>
    saving.save(
      () => answers.shift()!,
      async () => ({ isDone: false }),
    )
  return (
    <>
      <SureFields of={saving} work={work}>
        <V2Field label="Amount" {...field('amount')} />
      </SureFields>
      <SureButton of={saving} label="Save" onSave={save} />
    </>
  )
}

test('an entry that is being sent is asked about only when it is refused', async () => {
  const [first, second, third] = Array.from({ length: 3 }, () => Promise.withResolvers<ApiResponse>())
  const answers = [first!.promise, second!.promise, third!.promise]
  const { app } = testView(null)
  const show = async () => {
    const entry = pageStack.add({ as: 'page', content: () => <Payment answers={answers} /> })
    await page.getByLabelText('Amount').fill('250')
    return entry
  }
  // Starts a save and asks to leave while it is still under way. After a task has passed the page
  // must still be open.
  const send = async () => {
    await page.getByRole('button', { name: 'Save' }).click()
    const mayLeave = askToLeave(app)
    await nextTask()
    expect(pageStack.open).toHaveLength(1)
    // Wrapped in an object because an async function waits for a promise it returns. `send` would
    // then end only with the decision to leave, which needs an answer that the test gives after
    // `send`.
    return { mayLeave }
  }
  const form = await show()
  const refused = await send()
  first!.resolve(answer.refused)
  await page.getByRole('button', { name: 'Stay here' }).click()
  expect(await refused.mayLeave).toBe(false)
  // The same form again, now saved: leaving is allowed, and no question has to be tapped away.
  const saved = await send()
  second!.resolve(answer.saved)
  expect(await saved.mayLeave).toBe(true)
  pageStack.close(form)
  await vi.waitUntil(() => pageStack.entries.length === 0)

  // Somebody else has signed in, and its answer is for nobody.
  const left = await show()
  // The third promise is never settled. Closing the page must be enough to end the wait.
  const gone = await send()
  pageStack.close(left)
  expect(await gone.mayLeave).toBe(true)
})

test('what may have arrived isn’t called unsaved once a second page of its form has closed', async () => {
  const { app } = testView(null)
  let amount = ''
  // Made while the amount is still '' and before it becomes '250', so that there is something
  // typed that could be lost.
  const work = new Work(() => ({ amount }))
  amount = '250'
  const saving = new SureSave(app)
  await saving.save(noAnswer, async () => ({ isDone: false }))
  const fields = () => (
    <SureFields of={saving} work={work}>
      <V2Field label="Amount" value={amount} />
    </SureFields>
  )
  // Both pages set work.sender to `saving`. The second finds it there already and puts it back on
  // closing; if it cleared the sender instead, the first page would go on without it, and what it
  // shows would pass for unsaved.
  const [form, second] = [1, 2].map(() => pageStack.add({ as: 'page', content: fields }))
  await vi.waitUntil(() => document.querySelectorAll('input').length === 2)
  pageStack.close(second!)
  await vi.waitUntil(() => pageStack.entries.length === 1)
  await nextTask()
  expect(await work.isLost()).toBe(false)
  pageStack.close(form!)
  await vi.waitUntil(() => pageStack.entries.length === 0)
})

class Tip {
  amount = ''
  readonly entry: Entry<{ amount: string }>
  /**
   * Without `around` the key is left out altogether, as spreading undefined adds nothing.
   */
  constructor(app: App, listed: { readonly id: string }[], around?: Booking<{ amount: string }>['around']) {
    this.entry = new Entry(app, {
      form: 'tip',
      typed: typedIn(this, 'amount'),
      waits: true,
      day: {},
      request: () => ({ amount: this.amount }),
      ...knownByList(async () => listed),
      send: noAnswer,
      ...(around && { around }),
    })
    makeState(this, { entry: false })
  }
  /**
   * TipForm passes this on bare, as onChange={form.type}, so it must be bound to its Tip by the
   * time the field calls it. A class method isn't by itself.
   */
  type(amount: string) {
    this.amount = amount
  }
}

interface TipProps {
  listed: { id: string }[]
  around?: Booking<{ amount: string }>['around']
  onSaved: () => void
}

const TipForm = observer(function TipForm({ listed, around, onSaved }: TipProps) {
  const app = useApp()
  const [form] = useState(() => new Tip(app, listed, around))
  // Runs after a tap, and also when the phone has found the entry, since SureButton hands it on to
  // useDoubt. Any result but 'saved' leaves onSaved uncalled.
  const save = async () => {
    if ((await form.entry.save()) === 'saved') onSaved()
  }
  return (
    <>
      <SureFields of={form.entry}>
        <V2Field label="Amount" value={form.amount} onChange={form.type} />
      </SureFields>
      <SureButton of={form.entry.saving} label="Save" onSave={save} />
    </>
  )
})

test('an entry that isn’t there is corrected, thrown away, or found by the phone itself', async () => {
  const clock = testClock()
  // The form looks in this same array, so an id pushed into it later is seen by the next look.
  // Assigning a new array wouldn't reach a form that is already open.
  const listed: { id: string }[] = []
  const onSaved = vi.fn()
  const { app } = testView(null, testPlatform({ clock }))
  await app.session.saveSession({ token: 't', userId: 'me', userName: '', email: '', role: 'manager' })
  const form = pageStack.add({ as: 'page', content: () => <TipForm listed={listed} onSaved={onSaved} /> })
  const amount = page.getByLabelText('Amount')
  // Ends only once 'Send again' is offered and the field is locked: the list has been searched in
  // vain, and the ways out can be tapped.
  const send = async (typed: string) => {
    await amount.fill(typed)
    await page.getByRole('button', { name: 'Save' }).click()
    await expect.element(page.getByRole('button', { name: 'Send again' })).toBeEnabled()
    await expect.element(amount).toBeDisabled()
  }
  await send('2500')
  await page.getByTestId('entry-correct').click()
  await send('250')
  await page.getByTestId('entry-drop').click()
  await page.getByTestId('entry-drop-yes').click()
  await expect.element(amount).toHaveValue('')
  await send('30')
  listed.push({ id: 'new' })
  // The interval of useLooking, so a look comes due. It finds the new id and goes on to `save`
  // without a tap.
  await clock.move(15_000)
  await vi.waitUntil(() => onSaved.mock.calls.length === 1)
  pageStack.close(form)
})

test('a form closes when its entry is there already, and the next one offers to write it after all', async () => {
  const { app } = testView(null)
  await app.session.saveSession({ token: 't', userId: 'me', userName: '', email: '', role: 'manager' })
  lendQuestion(app)
  const there = [{ id: 'his', amount: 250, details: ['Suresh'] }]
  // What is there has the same amount as his own, 250, so he is asked whether the two are one.
  const around = async () => ({ mine: { amount: 250 }, there })
  const open = () =>
    pageStack.add({ as: 'page', content: () => <TipForm listed={[]} around={around} onSaved={() => {}} /> })
  open()
  const amount = page.getByLabelText('Amount')
  await amount.fill('250')
  await page.getByRole('button', { name: 'Save' }).click()
  await page.getByRole('button', { name: 'Yes, it is the same' }).click()
  // onSaved does nothing here, so it is useWritten that closes the page.
  await vi.waitUntil(() => pageStack.entries.length === 0)
  const next = open()
  // Offered only while nothing is typed in the new form: LastEntry disappears once its work has
  // begun.
  await page.getByTestId('entry-after-all').click()
  await expect.element(amount).toHaveValue('250')
  pageStack.close(next)
})
