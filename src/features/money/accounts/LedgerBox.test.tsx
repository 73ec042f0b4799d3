/*
 * Checks two rules of `LedgerBox` in a browser: a button to accept cash is locked for a moment
 * after the rows have moved, and a user who has come to accept cash is brought to its row. Both
 * tests fill a `KhateState` by `take`, without a server, and fix the user id to 'me' so that the
 * hand-overs count as his.
 */
import { runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readCashCollection } from '#data/money/cash/CashCollection.ts'
import { CashToAccept } from '#data/money/cash/CashToAccept.ts'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { KhateState } from './KhateState.ts'
import { LedgerBox } from './LedgerBox.tsx'

test('a second tap on "Accept" doesn’t take the next one’s cash', async () => {
  // A clock that the test moves itself, so the lock can't run out between two checks.
  const clock = testClock()
  const { app, redraw } = testView(null, { clock })
  vi.spyOn(app.session, 'getUserId').mockReturnValue('me')
  const state = new KhateState(app, 'shop')
  // The amounts serve as ids too, which is why the test ids below end in 5000 and 700.
  const [first, second] = [5000, 700].map((amount) =>
    readCashCollection(new JsonFields({ id: String(amount), amount, to_user_id: 'me' })),
  )
  // Only some of the fields are given, and `as never` gets them past the type check. The row
  // treats the missing `team` as an empty list.
  const show = (waiting: (typeof first)[]) =>
    runInAction(() => state.cash.take({ balance: 0, ledger: [], waiting } as never))
  show([first, second])
  redraw(<LedgerBox state={state} shopId="" isComing={false} />)
  const next = page.getByTestId('v2-khate-maano-700')
  await expect.element(next).toBeEnabled()
  // The first row goes and the second moves up into its place, where a second tap would land.
  show([second])
  await expect.element(page.getByTestId('v2-khate-maano-5000')).not.toBeInTheDocument()
  await expect.element(next).toBeDisabled()
  await clock.move(700)
  await expect.element(next).toBeEnabled()
})

test('who was told of cash that he can accept is led to it once', async () => {
  const { app, redraw } = testView(null)
  vi.spyOn(app.session, 'getUserId').mockReturnValue('me')
  const state = new KhateState(app, 'shop')
  const handed = readCashCollection(new JsonFields({ id: '5000', amount: 5000, to_user_id: 'me' }))
  runInAction(() => state.cash.take({ balance: 0, ledger: [], waiting: [handed] } as never))
  // Asked for before the first drawing, so the row finds the request when its effect first runs.
  app.get(CashToAccept).seek()
  // The tall empty block pushes the row out of sight; without it the row would be in the viewport
  // even if nothing had scrolled.
  redraw(
    <>
      <div style={{ height: 3000 }} />
      <LedgerBox state={state} shopId="" isComing={false} />
    </>,
  )
  await expect.element(page.getByTestId('v2-khate-saunpa-5000')).toBeInViewport()
  expect(app.get(CashToAccept).isSought).toBe(false)
})
