import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The computers that are signed in, and a way to let in another one. */
export const linkDesktopScreen = defineScreen<object>(() => import(`./V2LinkDesktopScreen.tsx`))

/** Answers the text of the first QR code that the camera sees. */
export const qrScanScreen = defineScreen<object, string>(() => import(`./QrScanPage.tsx`))

/** For whoever names them. */
export { linkTexts } from './texts/index.ts'
