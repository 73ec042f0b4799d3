/*
 * Draws the marks of one photo over it. Repeated codes are dropped, then whole-page codes become
 * one frame around the page, marks with a region become boxes, and failed marks without a region
 * become chips with their label. A passed mark without a region gets no sign here, nor does a chip
 * whose label is missing.
 */
import type { PhotoRegion } from '#data/papers/precheck/TrayServerJawab.ts'
import { CheckIcon, ErrorMarkIcon } from '#kit/icons.ts'
import type { TrayNishan } from './marks.ts'
import styles from './TrayWajahOverlay.module.css'

interface Props {
  readonly marks: readonly TrayNishan[]
  readonly labelOf: (code: string) => string | undefined
}

/** What is wrong with the photo as a whole; the phone says so itself. */
const WHOLE_PAGE: readonly string[] = ['A2', 'A3', 'A4', 'A5']

/** Where the reasons lie on the paper. What has no place is told in words. */
export function TrayWajahOverlay({ marks, labelOf }: Props) {
  // The first mark of a code wins, even if a later one has a region and it has none. The codes
  // serve as React keys below, so they must be unique.
  const each = marks.filter(({ code }, index) => code && marks.findIndex((mark) => mark.code === code) === index)
  const ofPlace = each.filter(({ code }) => !WHOLE_PAGE.includes(code))
  const chips = ofPlace
    .filter(({ region, green }) => !region && !green)
    .map(({ code }) => ({ code, label: labelOf(code) }))
    .filter(({ label }) => label)
  return (
    <div className={styles.overlay}>
      {ofPlace.length < each.length && <span className={styles.page} data-testid="tray-wajah-box-page" />}
      {ofPlace.map(
        ({ code, green, region }) =>
          region && (
            <span
              key={code}
              className={green ? styles.passed : styles.failed}
              style={placeOf(region)}
              data-testid={`tray-${green ? 'theek' : 'wajah'}-box-${code}`}
            >
              {green && <CheckIcon />}
            </span>
          ),
      )}
      {chips.length > 0 && (
        <div className={styles.chips}>
          {chips.map(({ code, label }) => (
            <span key={code} data-testid={`tray-wajah-chip-${code}`}>
              <ErrorMarkIcon />
              {label}
            </span>
          ))}
        </div>
      )}
    </div>
  )
}

/**
 * Regions are shares of the photo, not pixels: 0.25 becomes "25%", so the boxes fit the photo at
 * whatever size it is shown.
 */
const percent = (share: number) => `${share * 100}%`

const placeOf = ({ x, y, width, height }: PhotoRegion) => ({
  left: percent(x),
  top: percent(y),
  width: percent(width),
  height: percent(height),
})
