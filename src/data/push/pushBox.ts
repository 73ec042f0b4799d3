import type { Box, Boxes } from '#platform/boxes/Boxes.ts'

/** What the app and its service worker both know of pushes. The worker can't read preferences. */
export const pushBox = (boxes: Boxes): Box => boxes.open('push')

/** Whose token this phone has, as "tenant/user". Without it nothing is shown. */
export const PUSH_OWNER = 'owner'
/** What came with the notification that was tapped last, as JSON, until a page follows it. */
export const PUSH_TAP = 'tap'
