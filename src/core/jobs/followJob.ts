import { browserClock } from '#platform/clock/browserClock.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { ApiResponse } from '../server/ApiResponse.ts'
import type { WhenMissed } from './whenMissed.ts'

export type JobEnd<J> =
  | { end: 'done' | 'failed' | 'canceled'; job: J }
  | { end: 'missing'; answer: ApiResponse<J> }
  | { end: 'stillRunning' | 'stopped' }

interface FollowRules<J> {
  everySeconds?: number
  maxPolls?: number
  maxSeconds?: number
  whenMissed: WhenMissed
  /** The screen has gone, or the user has given up. Nothing is done with an answer that comes later. */
  stopped: () => boolean
  /** `poll` counts from 0. */
  onStatus?: (job: J, poll: number) => void
  clock?: Clock
}

const ENDS = ['done', 'failed', 'canceled'] as const

/** Asks for a job until it has ended, or as long as the rules allow. */
export async function followJob<J extends { status: string }>(
  poll: () => Promise<ApiResponse<J>>,
  rules: FollowRules<J>,
): Promise<JobEnd<J>> {
  const { everySeconds = 3, maxPolls = Infinity, maxSeconds = Infinity, clock = browserClock() } = rules
  const started = clock.now().getTime()
  let failuresInRow = 0
  let notFound = 0
  for (let count = 0; count < maxPolls; count++) {
    if (rules.stopped()) return { end: 'stopped' }
    await clock.wait(everySeconds * 1000)
    if (rules.stopped()) return { end: 'stopped' }
    const answer = await poll()
    if (rules.stopped()) return { end: 'stopped' }
    if (answer.success && answer.data) {
      failuresInRow = 0
      const job = answer.data
      rules.onStatus?.(job, count)
      const end = ENDS.find((word) => word === job.status)
      if (end) return { end, job }
    } else {
      const isNotFound = answer.statusCode === 404 || /not found/i.test(answer.said ?? '')
      failuresInRow++
      if (isNotFound) notFound++
      if (!rules.whenMissed({ poll: count, isNotFound, failuresInRow, notFound })) return { end: 'missing', answer }
    }
    // Only after an answer: a phone that has slept through the whole time looks once more.
    if (clock.now().getTime() - started >= maxSeconds * 1000) break
  }
  return { end: 'stillRunning' }
}
