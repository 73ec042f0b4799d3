/*
 * Checks when a SourceQuestionCard takes an answer and what its status line says. The first test
 * follows a tap through the card's own state, with a promise it settles by hand; the others start
 * from a reply the parent already has and pass over the tap.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { SendState } from '#data/chat/chat/ChatMessage.ts'
import type { SourceQuestion } from '#data/desk/questions/sourceQuestion.ts'
import { testView } from '#kit/testView.tsx'
import { SourceQuestionCard } from './SourceQuestionCard.tsx'

/**
 * The reply differs from the label, so the test can tell which of the two is handed on.
 */
const copy = { text: '12?', choices: [{ id: 'yes', label: 'Yes', reply: 'Yes, 12' }] }
const question: SourceQuestion = {
  headline: 'Page 1',
  resolved: false,
  copies: { hindi: copy, hinglish: copy, english: copy },
}
/**
 * Without a sendState, myReply is undefined, as for a question nobody has answered.
 */
const card = (onChoice: (reply: string) => Promise<void>, sendState?: SendState) => (
  <SourceQuestionCard
    question={question}
    language="english"
    onLanguage={() => {}}
    myReply={sendState && { sendState }}
    onChoice={onChoice}
    onTypeReply={() => {}}
  />
)

test('an answer goes once, and one that can’t be kept may be given again', async () => {
  // Held open, so the card can be looked at while the answer is still being handed over.
  const { promise, reject } = Promise.withResolvers<void>()
  const onChoice = vi.fn(() => promise)
  testView(card(onChoice))
  const answer = page.getByTestId('source-choice-yes')
  await answer.click()
  await expect.element(answer).toBeDisabled()
  await expect.element(page.getByRole('status')).toHaveTextContent('Sending reply…')
  // Stands for a phone that couldn't keep the answer; the card must then open its answers again.
  reject(new Error('No room'))
  await expect.element(page.getByRole('status')).toHaveTextContent('Could not queue the reply. Please try again.')
  await expect.element(answer).toBeEnabled()
  // One call after the whole course: the card doesn't try again by itself.
  expect(onChoice.mock.calls).toEqual([['Yes, 12']])
})

test.each<[SendState, string, boolean]>([
  ['queued', 'Sending reply…', false],
  ['failed', 'Reply not sent. Use «Send again» in the chat.', false],
  ['sent', 'Reply sent', true],
])('below a question whose answer is %s stands “%s”', async (sendState, words, canAnswer) => {
  testView(card(async () => {}, sendState))
  await expect.element(page.getByRole('status')).toHaveTextContent(words)
  // Read at once, which is fine after the wait for the status: both are drawn from the same reply.
  expect(page.getByTestId('source-type-reply').element().matches(':enabled')).toBe(canAnswer)
})
