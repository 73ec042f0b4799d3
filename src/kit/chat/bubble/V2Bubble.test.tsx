/*
 * Checks bubbles in a real browser: how a photo's delivery and failure are told, whose name heads
 * a notice, and how a swipe keeps apart from a tap. The first two tests build messages through
 * readChatMessage, as from raw fields, and redraw one view to move between states. The third sends
 * hand-made pointer events to MessageSwipe and counts what the two callbacks got.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { testView } from '#kit/testView.tsx'
import { MessageSwipe } from '../MessageSwipe.tsx'
import { V2Bubble } from './V2Bubble.tsx'

/**
 * The fields in own come last and win, so a test can swap the waiting photo for a PDF by giving
 * other localMediaPaths.
 */
const message = (own: Partial<ChatMessage>): ChatMessage => ({
  ...readChatMessage(new JsonFields({ client_msg_id: 'c', body: 'Aaj ki sale' })),
  localMediaPaths: ['outbox/page.jpg'],
  ...own,
})

test('a photo on its way says so; one that failed says why, and runs no more', async () => {
  const [retry, remove] = [vi.fn(), vi.fn()]
  const view = (own: Partial<ChatMessage>) => (
    <V2Bubble message={message(own)} myUserId="me" onRetry={retry} onRemove={remove} />
  )
  const { redraw } = testView(view({ sendState: 'uploading' }))
  await expect.element(page.getByTestId('photo-delivery-c')).toHaveAccessibleName('The photo is going…')
  redraw(view({ sendState: 'failed', lastError: 'chat_photo_badi_hai' }))
  await expect.element(page.getByText('This photo is too large. Choose a smaller photo.')).toBeVisible()
  // query() looks once without waiting. That is enough here, since the line before has already
  // waited for the failed state to be drawn.
  expect(page.getByTestId('photo-delivery-c').query()).toBeNull()
  await page.getByTestId('v2-phir-bhejo-c').click()
  await page.getByTestId('v2-hatao-c').click()
  expect([retry.mock.calls.length, remove.mock.calls.length]).toEqual([1, 1])
  // This refusal would meet the same file again, so the bubble must offer no second try, unlike
  // the photo that was too large.
  redraw(view({ sendState: 'failed', lastError: 'chat_pdf_sharing_disabled', localMediaPaths: ['a.pdf'] }))
  await expect.element(page.getByText('PDF cannot be shared here.', { exact: false })).toBeVisible()
  expect(page.getByTestId('v2-phir-bhejo-c').query()).toBeNull()
})

test('only what nobody has sent speaks as the program, whatever a message says of itself', async () => {
  const told = { id: 'm', seq: 1, kind: 'system', body: 'Cash handed over: ₹50,000', actor_name: 'Ramesh Agarwal' }
  // Looks at one message twice: heads[0] is the name expected without a card, heads[1] the one
  // with a card and a title.
  const look = async (fields: object, heads: readonly string[]) => {
    const notice = readChatMessage(new JsonFields({ ...told, ...fields }))
    const { redraw } = testView(<V2Bubble message={notice} myUserId="me" />)
    await expect.element(page.getByTestId('v2-system-head-m')).toHaveTextContent(heads[0]!)
    redraw(<V2Bubble message={notice} myUserId="me" pieces={{ card: '₹50,000', title: 'Cash count' }} />)
    await expect.element(page.getByTestId('v2-system-head-m')).toHaveTextContent(heads[1]!)
    // Empties the view, so that the next look doesn't find two heads under the same test id.
    redraw(null)
  }
  // The actor's name alone doesn't change the head of a plain notice; it shows once there is a
  // card.
  await look({}, ['BREVANTO', 'Ramesh Agarwal'])
  await look({ sender_id: 'suresh', sender_name: 'Suresh' }, ['Suresh', 'Suresh'])
  // A blank sender name must not fall back to the program's name, to the actor or to the title
  // "Cash count".
  await look({ sender_id: 'suresh', sender_name: ' ' }, ['—', '—'])
})

test('a pull far enough acts once, and the tap that ends it opens nothing', async () => {
  const [reply, open] = [vi.fn(), vi.fn()]
  testView(
    <MessageSwipe testId="swipe" onReply={reply}>
      <button type="button" onClick={open}>
        photo
      </button>
    </MessageSwipe>,
  )
  await expect.element(page.getByText('photo')).toBeVisible()
  const target = page.getByText('photo').element()
  // Places are distances from where the finger went down, at 100: pull(20, 23) moves to 120 and
  // 123 and lifts at 123. At least one place is needed, as the last one is also where it lifts.
  const pull = (...places: number[]) => {
    const send = (type: string, clientX: number) =>
      target.dispatchEvent(
        new PointerEvent(type, { pointerId: 1, pointerType: 'touch', isPrimary: true, bubbles: true, clientX }),
      )
    send('pointerdown', 100)
    for (const x of places) send('pointermove', 100 + x)
    send('pointerup', 100 + places.at(-1)!)
    // Events sent by script don't make the browser add a click, so the one that would end a touch
    // is sent by hand.
    target.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  }
  // Too short to reply, yet enough of a pull to the right that its click must not open the photo.
  pull(20, 23)
  pull(-60)
  expect(reply).not.toHaveBeenCalled()
  pull(20, 100)
  expect(reply).toHaveBeenCalledTimes(1)
  // Only the pull to the left did nothing, so that its end was a tap.
  expect(open).toHaveBeenCalledTimes(1)
})
