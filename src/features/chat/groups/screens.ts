import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Makes a group, or changes the one with this id. Answers the group's id. */
export const privateGroupScreen = defineScreen<{ groupId?: string }, string>(() => import(`./V2PrivateGroupScreen.tsx`))

// A door brings the names of all files behind it, and the home needs only the one above.
export { type GroupDetailsInput, groupDetailsScreen } from './doors.ts'
