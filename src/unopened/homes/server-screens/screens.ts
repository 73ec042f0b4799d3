/** Older pages; only such pages lead to them. */
export { accountEntries } from './accountEntries.tsx'
export { serverNavigation, serverScreen } from './doors.ts'
