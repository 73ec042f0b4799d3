/*
 * Checks in a real layout that the list of photos keeps its scroll position while photos are added
 * at either end. The state holds just `photos` and `older`, and each change replaces the whole
 * array, as `observableRef` notices nothing less.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { testView } from '#kit/testView.tsx'
import type { EvidenceState } from './EvidenceState.ts'
import { SourcePhotos } from './SourcePhotos.tsx'

const photo = (at: number): ChatMessage =>
  readChatMessage(new JsonFields({ id: `photo-${at}`, seq: at, kind: 'text', body: `Photo ${at}`, sender_id: 'me' }))

test('the photos stay under his finger when one more comes, older or newer', async () => {
  // `to` is left out: 20 to 60 gives photos 20 to 59.
  const numbers = (from: number, to: number) => Array.from({ length: to - from }, (_, at) => photo(from + at))
  const state = makeAutoObservable({ photos: numbers(20, 60), older: undefined }, { photos: observableRef })
  const { place } = testView(
    <div data-testid="scroller" style={{ height: 600, overflowY: 'auto' }}>
      <SourcePhotos state={state as unknown as EvidenceState} userId="me" onPick={() => {}} />
    </div>,
  )
  const scroller = await vi.waitUntil(() => place.querySelector<HTMLElement>('[data-testid=scroller]'))
  const topOf = (at: number) =>
    place.querySelector(`[data-testid=close-source-photo-photo-${at}]`)?.getBoundingClientRect().top
  await vi.waitUntil(() => topOf(59) !== undefined)
  // Away from the end, so that there are rows on both sides.
  scroller.scrollTop -= 700
  await new Promise((end) => setTimeout(end, 300))
  // The first drawn row whose top is not above the window; rows that aren't drawn count as -1.
  const seen = [...Array(60).keys()].find((at) => (topOf(at) ?? -1) >= 0)!
  const before = topOf(seen)!
  const follows = async (photos: readonly ChatMessage[]) => {
    runInAction(() => {
      state.photos = [...photos]
    })
    await new Promise((end) => setTimeout(end, 300))
    return Math.abs(topOf(seen)! - before) < 2
  }
  // The newer photo 60 comes first, then ten older ones above; both are measured against the same
  // `before`.
  expect({ newer: await follows(numbers(20, 61)), older: await follows(numbers(10, 61)) }).toEqual({
    newer: true,
    older: true,
  })
})
