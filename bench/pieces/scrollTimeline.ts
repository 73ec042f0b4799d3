import { lateFrames, longTimeline } from './longTimeline.ts'

/** Late frames of a group's list. */
export default async function scrollTimeline(): Promise<number> {
  const { end } = await longTimeline()
  const late = await lateFrames(document.querySelector('[data-testid="v2-chat-suchi"]')!)
  end()
  return late
}
