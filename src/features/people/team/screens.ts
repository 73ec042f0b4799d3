import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Everybody who works here. Only for those who run the shop. */
export const teamScreen = defineScreen(() => import(`./V2TeamScreen.tsx`))

// A door brings the names of all files behind it: only the team's own is there from the start.
export { addMemberScreen } from './doors.ts'
