/*
 * Builds a talk of ten thousand messages and draws it with the app's own list, in a box as large
 * as a phone's screen. The helpers that make the talk, wait for a state and put a view into the
 * page are exported, so that another view can be drawn with the same messages. A new message is
 * added to the shared array, and the list is then drawn again into the same root.
 */
import { createElement, type ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { rowMaker } from '#features/chat/chat/timelineRows.ts'
import { V2Bubble } from '#kit/chat/bubble/V2Bubble.tsx'
import { TimelineState } from '#kit/chat/timeline/TimelineState.ts'
import { V2ChatSuchi } from '#kit/chat/timeline/V2ChatSuchi.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { browserClock } from '#platform/clock/browserClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'

const COUNT = 10_000
const LONGEST_MS = 20_000
const ME = 'me'

/**
 * Numbers start at 1, so the last message has the number 10,000.
 */
export const longTalk = () => Array.from({ length: COUNT }, (_, at) => message(at + 1))

/**
 * The number decides all that differs. Message 3 is from "me", has its sentence three times and is
 * from 00:15 on the first day; message 4 is from the other and has no sentence after its number.
 * At five minutes each, 288 messages fall on a day, and the whole talk covers almost 35 days.
 */
function message(seq: number): ChatMessage {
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

export const frame = () => new Promise<number>(requestAnimationFrame)

/** Looks again after each picture, or sooner if `next` says so. */
export async function until(isSo: () => boolean, next: () => Promise<unknown> = frame): Promise<void> {
  const end = performance.now() + LONGEST_MS
  // Looks before it waits, so a state that is already reached costs no frame. The deadline is
  // checked only between two waits: a `next` that never settles would hold this forever.
  while (!isSo()) {
    if (performance.now() > end) throw new Error(`In vain: ${isSo}`)
    await next()
  }
}

/** Draws a list as large as the screen of a phone. */
export async function drawn(view: ReactNode) {
  await textsIn('en').load()
  const place = document.body.appendChild(document.createElement('div'))
  place.style.cssText = 'display:flex;flex-direction:column;width:390px;height:760px'
  const root = createRoot(place)
  // One app and one root serve all later draws, so React updates the view that is there instead of
  // building it anew.
  const app = new App(testPlatform())
  const draw = (children: ReactNode) => {
    const props = { app, children }
    root.render(createElement(AppProvider, props))
  }
  draw(view)
  // The first `article` shows that a message is in the page; a view without one fails here after
  // 20 seconds.
  await until(() => place.querySelector('article') !== null)
  const end = () => {
    root.unmount()
    place.remove()
  }
  return { place, draw, end }
}

/** The app's own list of ten thousand messages. `add` brings one more, and answers how it begins. */
export async function longTimeline() {
  const messages = longTalk()
  // Made once, outside `list`, so that the same maker is used for each draw.
  const makeRows = rowMaker({
    message: bubble,
    album: () => null,
    day: (time) => time.toDateString(),
    unread: () => null,
  })
  const state = new TimelineState(browserClock())
  // Hands over a copy each time: `add` changes `messages` in place, and the same array again would
  // not look like a change to code that compares by identity.
  const list = () =>
    createElement(V2ChatSuchi, {
      rows: makeRows({ messages: [...messages] }),
      state,
      label: 'Messages',
      onRefresh: async () => {},
    })
  const { place, draw, end } = await drawn(list())
  // With 10,000 held it adds number 10,001 and answers "Message 10001", by which the caller can
  // find it in the page. It doesn't wait until the message is drawn.
  const add = () => {
    messages.push(message(messages.length + 1))
    draw(list())
    return `Message ${messages.length}`
  }
  return { place, add, end }
}
