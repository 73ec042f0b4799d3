import { createElement, type ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/ChatMessage.ts'
import { rowMaker } from '#features/chat/timelineRows.ts'
import { V2Bubble } from '#kit/chat/bubble/V2Bubble.tsx'
import { TimelineState } from '#kit/chat/timeline/TimelineState.ts'
import { V2ChatSuchi } from '#kit/chat/timeline/V2ChatSuchi.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { loadLanguage } from '#l10n/loadLanguage.ts'
import { browserClock } from '#platform/clock/browserClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'

export const COUNT = 10_000
const ME = 'me'

export function message(seq: number): ChatMessage {
  const fields = {
    id: `id-${seq}`,
    seq,
    sender_id: seq % 3 ? 'other' : ME,
    sender_name: 'Suresh Yadav',
    body: `Message ${seq} ${'18 peti beer aur 6 peti whisky, sab gin kar rakh diya hai. '.repeat(seq % 4)}`,
    created_at: new Date(Date.UTC(2026, 0, 1) + seq * 300_000).toISOString(),
  }
  return readChatMessage(new JsonFields(fields))
}

export const bubble = (one: ChatMessage): ReactNode => createElement(V2Bubble, { message: one, myUserId: ME })

/** Draws something as large as the screen of a phone. */
export async function drawn(view: ReactNode) {
  await loadLanguage('en')
  const place = document.body.appendChild(document.createElement('div'))
  place.style.cssText = 'display:flex;flex-direction:column;width:390px;height:760px'
  const root = createRoot(place)
  const app = new App(testPlatform())
  const draw = (children: ReactNode) => {
    const props = { app, children }
    root.render(createElement(AppProvider, props))
  }
  draw(view)
  await frames(30)
  const end = () => {
    root.unmount()
    place.remove()
  }
  return { draw, end }
}

export const frame = () => new Promise<number>(requestAnimationFrame)

export async function frames(count: number): Promise<void> {
  for (let at = 0; at < count; at++) await frame()
}

/** The app's own list of ten thousand messages. `add` brings one more. */
export async function longTimeline() {
  const messages = Array.from({ length: COUNT }, (_, at) => message(at + 1))
  const makeRows = rowMaker({
    message: bubble,
    album: () => null,
    day: (time) => time.toDateString(),
    unread: () => null,
  })
  const state = new TimelineState(browserClock())
  const list = () => {
    const rows = makeRows({ messages: [...messages] })
    return createElement(V2ChatSuchi, { rows, state, label: 'Messages' })
  }
  const { draw, end } = await drawn(list())
  const add = () => {
    messages.push(message(messages.length + 1))
    draw(list())
    return `Message ${messages.length}`
  }
  return { add, end }
}

/** How many pictures come late while a finger throws the list upwards. */
export async function lateFrames(list: Element): Promise<number> {
  list.dispatchEvent(new WheelEvent('wheel', { bubbles: true }))
  let late = 0
  let before = await frame()
  for (let at = 0; at < 600; at++) {
    list.scrollTop -= 90
    const now = await frame()
    // One of sixty a second, and half of the next.
    if (now - before > 25) late++
    before = now
  }
  return late
}
