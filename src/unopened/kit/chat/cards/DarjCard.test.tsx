/*
 * Draws the card in a real browser and checks what its countdown makes of the server's times. One
 * time is fixed as the server's, and deadlines are set in seconds from it, so the phone's date has
 * no part in the results. The first test goes through running, undoing, ended and no deadline by
 * redrawing one view; the second takes the card away and brings it back.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readApprovalCard } from '#data/papers/evidence/approvalRecords.ts'
import { testView } from '#kit/testView.tsx'
import { DarjCard } from './DarjCard.tsx'

/**
 * Without a zone the text is read as local time. The first test uses this very object in each
 * envelope, so its countdown lives on through the redraws.
 */
const serverTime = new Date('2026-03-06T09:00:00')
const cardWith = (fields: object) => readApprovalCard(new JsonFields({ trading_date: '2026-03-05', ...fields }))
const undoUntil = (seconds: number) => ({ undo_until: new Date(serverTime.getTime() + seconds * 1000).toISOString() })

test('an approval can be taken back for as long as the server says, whatever the phone’s clock shows', async () => {
  const onUndo = vi.fn(async () => {})
  const show = (fields: object, undoing = false) => (
    <DarjCard card={cardWith(fields)} envelope={{ serverTime, clockSkewSec: 0 }} onUndo={onUndo} undoing={undoing} />
  )
  // Nothing has passed at the first drawing, so 75 seconds read 01:15.
  const { redraw } = testView(show(undoUntil(75)))
  await expect.element(page.getByTestId('darj-baaki')).toHaveTextContent('01:15 baaki')
  await page.getByTestId('darj-wapas-btn').click()
  expect(onUndo).toHaveBeenCalledOnce()
  redraw(show(undoUntil(75), true))
  await expect.element(page.getByText('Wapas le rahe…')).toBeDisabled()

  // The deadline now lies a second before the server's time: what is left is held at 0 and the
  // closing line takes the button's place. No approved_at is given, so the line shows the server's
  // 09:00.
  redraw(show({ ...undoUntil(-1), approved_by: { name: 'Vikram' }, lane: 'red' }))
  await expect
    .element(page.getByTestId('darj-done'))
    .toHaveTextContent('✓ 5 मार्च किताब में दर्ज · मंज़ूर: Vikram · 09:00 · red lane')
  // Without a deadline there is neither a button nor a closing line.
  redraw(show({}))
  await expect.element(page.getByTestId('darj-done')).not.toBeInTheDocument()
  await expect.element(page.getByTestId('darj-wapas-btn')).not.toBeInTheDocument()
})

test('a card that was scrolled out of sight doesn’t begin to count again', async () => {
  // Of its own: the card above has begun to count for the other one.
  const envelope = { serverTime: new Date(serverTime), clockSkewSec: 0 }
  const card = <DarjCard card={cardWith(undoUntil(1))} envelope={envelope} onUndo={vi.fn()} />
  const { redraw } = testView(card)
  await expect.element(page.getByTestId('darj-baaki')).toBeVisible()
  redraw(<p>Other rows</p>)
  await expect.element(page.getByTestId('darj-card')).not.toBeInTheDocument()
  // As long as the whole deadline, counted from after the first showing, so nothing can be left
  // when the card returns.
  await new Promise((done) => setTimeout(done, 1000))
  redraw(card)
  await vi.waitUntil(() => page.getByTestId('darj-card').query())
  // Asked once, without retrying: a check that waits would pass as well if the second had begun
  // again and run out meanwhile.
  expect(page.getByTestId('darj-wapas-btn').query()).toBeNull()
})
