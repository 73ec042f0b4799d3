import { expect, test, vi } from 'vitest'
import { noticeOf } from '#backend/chat/notices.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { testApp } from '#core/testApp.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { questionsOf } from './GroupQuestions.ts'

const uuid = (end: number) => `3f2b8c10-1111-4a2b-8c3d-${String(end).padStart(12, '0')}`
const about = { day: '2025-03-01', source: { messageId: uuid(1), mediaId: uuid(2) }, id: () => uuid(3) } as const
/**
 * A question as it comes over the wire; change is spread last, so it overrides single fields.
 */
const notice = (change: object = {}) =>
  readChatMessage(
    new JsonFields({ id: uuid(7), seq: 5, ...noticeOf('source_confirmation_question', about), ...change }),
  )

test('of two answers that are tapped at once only the first goes, and none to a question that has changed', async () => {
  const { promise, resolve } = Promise.withResolvers<void>()
  let asked = notice()
  const sendText = vi.fn(() => promise)
  const group = { isCurrent: true, messageWithId: () => asked, sendText } as unknown as OpenGroup
  const { answer } = questionsOf(group, testApp().app)
  // sendText hangs until resolve(), so the second tap comes while the first is under way. It joins
  // that run, and its "17 bottles" is never sent.
  const both = [answer(asked.id, 'Row 7: 12 bottles'), answer(asked.id, 'Row 7: 17 bottles')]
  resolve()
  await Promise.all(both)
  expect(sendText.mock.calls).toEqual([['Row 7: 12 bottles', asked.id]])
  asked = notice({ hidden: true })
  await expect(answer(asked.id, 'Row 7: 12 bottles')).rejects.toThrow('source_question_changed')
})

test('while an answer moves the questions, the next one takes no tap', async () => {
  const clock = testClock()
  const asked = notice()
  const group = { isCurrent: true, messageWithId: () => asked, sendText: async () => {} } as unknown as OpenGroup
  const questions = questionsOf(group, testApp({ clock }).app)
  // The sending is over at once, yet isMoving stays true until the double-tap time has passed on
  // the test clock, which 700 ms covers.
  await questions.answer(asked.id, 'Row 7: 12 bottles')
  expect(questions.isMoving).toBe(true)
  await clock.move(700)
  expect(questions.isMoving).toBe(false)
})
