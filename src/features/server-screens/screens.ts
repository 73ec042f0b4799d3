/** Older pages; no button of the app leads to them. */
export { accountEntries } from './accountEntries.tsx'
export { serverNavigation, serverScreen } from './doors.ts'
