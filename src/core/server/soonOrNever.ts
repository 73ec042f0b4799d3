import type { Clock } from '#platform/clock/Clock.ts'
import type { ApiResponse } from './ApiResponse.ts'

const LOOK_MS = 5000

/** For what is good to know, and worth no longer wait: on a bad line the user goes on without it. */
export const soonOrNever = <T>(clock: Clock, asked: Promise<ApiResponse<T>>): Promise<T | undefined> =>
  Promise.race([asked.then(({ data }) => data), clock.wait(LOOK_MS).then(() => undefined)])
