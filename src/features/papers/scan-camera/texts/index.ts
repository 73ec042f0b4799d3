import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the camera for pages tells its user; the server may replace each of them. */
export const scanCameraTexts = textArea<typeof en>('features/papers/scan-camera')
