import type { ScanQualityResult } from '#data/papers/photo-quality/ScanQualityResult.ts'
import type { ScanCameraState } from './ScanCameraState.ts'

const STARTING_MS = 2500

const isBlurred = ({ blurTier }: ScanQualityResult) => blurTier === 'tooBlurry' || blurTier === 'acceptable'

/** The one thing that the user should know now. */
export function scanStatus({ phase, view, startedAt, isCapturing }: ScanCameraState, now: number): string {
  const { latest, autoCapture } = view
  if (phase !== 'ready' || (!view.lightSeen && now - startedAt < STARTING_MS)) return 'camera.starting'
  if (isCapturing) return 'camera.hold_still'
  if (!view.viewChanged && autoCapture) return 'camera.next_page'
  if (view.isSteady) {
    if (autoCapture && !view.isPaperRecent && view.noPaper) return 'camera.no_paper'
    return view.armed ? 'camera.hold_capturing' : 'camera.sharp_tap'
  }
  if (isBlurred(latest)) return 'camera.hold_steady'
  if (latest.lightingTier === 'tooDark') return 'camera.too_dark'
  if (latest.lightingTier === 'tooBright') return 'camera.too_bright'
  return latest.hasEdges ? 'camera.line_up' : 'camera.fit_sheet'
}

/** What whoever takes a page is asked while it isn't right yet. Told of blur, he would hold still below a glaring lamp. */
export const doubtAbout = (camera: ScanCameraState, now: number): { title: string; text?: string } =>
  isBlurred(camera.view.latest)
    ? { title: 'camera.blurry_title', text: 'camera.blurry_body' }
    : { title: scanStatus(camera, now) }
