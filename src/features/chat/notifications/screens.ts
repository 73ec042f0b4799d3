import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Whether this phone gets notifications, and the way to get them. */
export const notificationSheet = defineScreen(() => import(`./V2NotificationSheet.tsx`), {
  as: 'sheet',
})

/** For whoever names it. */
export { notificationTexts } from './texts/index.ts'
