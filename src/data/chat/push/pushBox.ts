import type { App } from '#core/App.ts'
import type { Box, Boxes } from '#platform/boxes/Boxes.ts'

/** What the app and its service worker both know of pushes. The worker can't read preferences. */
export const pushBox = (boxes: Boxes): Box => boxes.open('push')

/** Whose token this phone has, as "tenant/user". Without it nothing is shown. */
export const PUSH_OWNER = 'owner'
/** What came with the notification that was tapped last, as JSON, until a page follows it. */
export const PUSH_TAP = 'tap'
/** The same of a call, which is to be taken or goes on ringing: a `TappedCall`. */
export const TAPPED_CALL = 'call'
/** The words of a call's notification, in the language of the app: `CallWords` as JSON. They belong to nobody. */
export const CALL_WORDS = 'call words'
/** Where calls are led when the server has a host of its own for them: see `callHostOf`. */
export const CALL_HOST = 'call host'

/**
 * As "wss://calls.example", if the server has named it in the session of this `stamp`. The token goes there, and whoever
 * had the phone before can write into this box what he likes.
 */
export async function callHostOf(box: Box, stamp: string | undefined): Promise<string | undefined> {
  const [namedIn, host] = String((await box.get(CALL_HOST)) ?? '').split(' ')
  return stamp && namedIn === stamp ? host : undefined
}

export const keepCallHost = (box: Box, stamp: string, host: string): Promise<void> =>
  box.put(CALL_HOST, `${stamp} ${host}`)

/** What a tap has left for this person, once. Left behind by somebody else, it would lead to a place of his. */
export const takeTap = ({ platform, session }: Pick<App, 'platform' | 'session'>, key: string) =>
  platform.locks.exclusive('push', async () => {
    const box = pushBox(platform.boxes)
    if ((await box.get(PUSH_OWNER)) !== session.owner) return undefined
    const tapped = await box.get(key)
    if (tapped) await box.delete(key)
    return typeof tapped === 'string' ? tapped : undefined
  })
