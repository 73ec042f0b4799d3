/*
 * Turns the latest rating into three chips, for sharpness, light and the page's edges. It keeps
 * nothing between renders.
 */
import type { ScanQualityResult } from '#data/papers/photo-quality/ScanQualityResult.ts'
import { CheckCircleIcon, ErrorMarkIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './ModernScanCamera.module.css'

type Grade = 'good' | 'half' | 'none'

/** What is right about the view already. */
export function QualityChips({ quality }: { quality: ScanQualityResult }) {
  const { configText } = useApp().get(Bhasha)
  const { blurTier, lightingTier, hasEdges } = quality
  // Good wins over half. An 'acceptable' blur tier fails the first test and passes the second, so
  // it is 'half'; a tier named in neither is 'none'.
  const grade = (isGood: boolean, isHalf = false): Grade => (isGood ? 'good' : isHalf ? 'half' : 'none')
  const chips: [key: string, grade: Grade][] = [
    ['camera.sharp', grade(blurTier === 'excellent' || blurTier === 'good', blurTier === 'acceptable')],
    ['camera.light', grade(lightingTier === 'good', lightingTier === 'acceptable')],
    ['camera.frame', grade(hasEdges)],
  ]
  // Half and none share the same icon, and only `data-grade` tells them apart for the styles.
  return (
    <ul className={styles.chips}>
      {chips.map(([key, found]) => (
        <li key={key} data-grade={found}>
          {found === 'good' ? <CheckCircleIcon /> : <ErrorMarkIcon />}
          {configText(key)}
        </li>
      ))}
    </ul>
  )
}
