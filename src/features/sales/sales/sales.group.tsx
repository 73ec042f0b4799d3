import type { JoinGroup } from '#features/chat/chat/screens.ts'
import { DayWork } from './DayWork.ts'
import { dayRows, stockRows } from './dayRows.tsx'
import { findSheet } from './findSheet.ts'

/** In the group that keeps a shop's accounts: how far its stock is, its last days and their sale sheets. */
export default ((group, app) => {
  const work = new DayWork(app, group)
  return {
    start: () => work.start(),
    refresh: work.load,
    head: () => stockRows(work, group),
    cards: () => dayRows(work, group),
    days: () => work.days,
    findSheet: (sheet) => findSheet(app, group, work, sheet),
  }
}) satisfies JoinGroup
