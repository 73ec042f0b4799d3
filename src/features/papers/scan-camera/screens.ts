import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { ScanCameraInput } from './ScanCameraInput.ts'

export type { ScanCameraInput }

/** Answers the paths of the pages, which then belong to whoever has opened it. undefined: the user has taken none. */
export const scanCamera = defineScreen<ScanCameraInput, readonly string[]>(() => import(`./ModernScanCamera.tsx`))
