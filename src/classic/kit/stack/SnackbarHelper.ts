/*
 * Gives older screens one function per tone, each of which passes its text and optional duration
 * to `snack` with the older look.
 */
import { type SnackOptions, snack } from '#kit/stack/snack.ts'

const older = (tone: SnackOptions['tone']) => (text: string, ms?: number) => snack(text, { tone, ms, look: 'older' })

/** The notices of the older screens. */
export const SnackbarHelper = {
  showError: older('error'),
  showSuccess: older('success'),
  showInfo: older('info'),
  showWarning: older('warning'),
}
