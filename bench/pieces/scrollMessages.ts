import { createElement } from 'react'
import { VList } from 'virtua'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { bubble, drawn, frame, longTalk, longTimeline } from './longTimeline.ts'

const STEPS = 150
const STEP_PX = 90
const FRAME_MS = 1000 / 60

/** Pictures that are missing while one scrolls through ten thousand messages: in a group, and in the library's list alone. */
export default async function scrollMessages(): Promise<{ group: number; bare: number }> {
  const timeline = await longTimeline()
  const group = await missing(timeline.place.querySelector('[data-testid="v2-chat-suchi"]')!)
  timeline.end()

  const row = (one: ChatMessage) => createElement('div', { key: one.id }, bubble(one))
  const props = { data: longTalk(), bufferSize: 500, className: 'bare', children: row }
  const list = await drawn(createElement(VList<ChatMessage>, props))
  const bare = await missing(list.place.querySelector('.bare')!)
  list.end()
  return { group, bare }
}

async function missing(list: Element): Promise<number> {
  // As a finger would, or the group's list goes back to its end.
  list.dispatchEvent(new WheelEvent('wheel', { bubbles: true }))
  list.scrollTop = list.scrollHeight / 2
  for (let rest = 0; rest < 10; rest++) await frame()
  let count = 0
  let before = await frame()
  for (let step = 0; step < STEPS; step++) {
    list.scrollTop -= STEP_PX
    const now = await frame()
    count += Math.max(0, Math.round((now - before) / FRAME_MS) - 1)
    before = now
  }
  return count
}
