/*
 * Measures scrolling in a plain `VList` with the same bubbles as the chat, as a figure to hold
 * against the group's own list. The list is drawn, moved to its end, measured and then taken down.
 */
import { createElement } from 'react'
import { VList } from 'virtua'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { bubble, COUNT, drawn, lateFrames, message } from './longTimeline.ts'

/** Late frames of the same messages in the library's list alone. */
export default async function scrollBare(): Promise<number> {
  const data = Array.from({ length: COUNT }, (_, at) => message(at + 1))
  const row = (one: ChatMessage) => createElement('div', { key: one.id }, bubble(one))
  const props = { data, bufferSize: 500, className: 'bare', children: row }
  const { end } = await drawn(createElement(VList<ChatMessage>, props))
  const list = document.querySelector('.bare')!
  list.scrollTop = list.scrollHeight
  // Lets the jump to the end reach a frame before late frames are counted.
  await new Promise(requestAnimationFrame)
  const late = await lateFrames(list)
  end()
  return late
}
