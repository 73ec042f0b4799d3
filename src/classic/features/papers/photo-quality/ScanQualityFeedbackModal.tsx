/*
 * Shows a doubtful photo with its score, its faults and tips for a better one, and hands back what
 * the user decides. Score and faults come from the overrides when given, otherwise from `result`.
 * The score picks a tier, which sets the colour and, for a photo that isn't severe, the word in
 * the title. The buttons answer through `close`; closing from the head gives no answer, which
 * `preflightPhoto` turns into `drop`.
 */
import type { CSSProperties } from 'react'
import { issuesOf, type QualityTier, qualityTierOf } from '#data/papers/photo-quality/QualityIssue.ts'
import { overallScore } from '#data/papers/photo-quality/ScanQualityResult.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CameraIcon, ErrorMarkIcon, SpeedIcon, WarningIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { useTexts } from '#l10n/useTexts.ts'
import { issueLooks } from './issueLooks.ts'
import styles from './ScanQualityFeedbackModal.module.css'
import type { FeedbackAnswer, ScanQualityFeedback } from './scanQualityFeedback.ts'
import { photoQualityTexts } from './texts/index.ts'

/**
 * One colour for each tier, handed to the stylesheet as `--score`. The `Record` type makes a tier
 * without a colour a compile error.
 */
const COLOURS: Readonly<Record<QualityTier, string>> = {
  excellent: 'var(--green-deep)',
  good: 'var(--amber-deep)',
  acceptable: 'var(--orange-deep)',
  poor: 'var(--red-deep)',
}

export default function ScanQualityFeedbackModal(props: ScreenProps<ScanQualityFeedback, FeedbackAnswer>) {
  // `severe` takes away the choice: the button to use the photo anyway isn't drawn, and the title
  // explains the retake instead of giving the score.
  const { photo, result, severe = false, overrideIssues, overrideScore, close } = props
  const t = useTexts(photoQualityTexts)
  // `??` lets an override of 0 count as a score, where `||` would pass it over. 31.6 becomes 32.
  const score = Math.round(overrideScore ?? overallScore(result))
  // Taken from the rounded score, so that the colour and the word can't disagree with the number
  // beside them.
  const tier = qualityTierOf(score)
  // The same words may be said of several faults.
  const issues = (overrideIssues ?? issuesOf(result)).map((issue, at) => ({
    key: at,
    title: t[issue],
    ...issueLooks[issue],
  }))
  const Sign = severe ? ErrorMarkIcon : WarningIcon
  // Shared by both forms of the retake button, which differ in label and in `danger`.
  const retake = { icon: <CameraIcon width={20} />, onTap: () => close('retake') }
  // The cast is needed because `CSSProperties` doesn't know custom properties such as `--score`.
  const colour = { '--score': COLOURS[tier] } as CSSProperties
  // With no issues, both the labels over the photo and the tips are left out. Tip keys carry the
  // position of their issue, as the same tip may turn up under two of them.
  return (
    <div className={shared.stack14} style={colour}>
      <SheetHead
        onClose={() => close()}
        title={
          <span className={styles.title} style={colour} data-severe={severe || undefined}>
            <Sign width={28} />
            <span>
              {severe ? t.tooUnclear : t.issue}
              <small>{severe ? t.retakeExplained : t.scoreOf(score, t[tier])}</small>
            </span>
          </span>
        }
      />
      <div className={styles.photo}>
        <PhotoThumb photo={photo} alt={t.yourPhoto} longSide={1200} />
        <span className={styles.score}>
          <SpeedIcon width={14} />
          {score}
        </span>
        {issues.length > 0 && (
          <div className={styles.issues}>
            {issues.map(({ key, title, Icon }) => (
              <span key={key}>
                <Icon width={14} />
                {title}
              </span>
            ))}
          </div>
        )}
      </div>
      {issues.length > 0 && (
        <div className={styles.tips}>
          <b>{t.tips}</b>
          <ul>{issues.flatMap(({ key, tips }) => tips.map((tip) => <li key={`${key} ${tip}`}>{t[tip]}</li>))}</ul>
        </div>
      )}
      {severe ? (
        <CustomButton {...retake} label={t.retake} danger testId="photo-retake" />
      ) : (
        <div className={styles.buttons}>
          <CustomButton {...retake} label={t.tryAgain} testId="photo-retake" />
          <CustomButton
            kind="outlined"
            label={t.useAnyway}
            testId="photo-use-anyway"
            onTap={() => close('useAnyway')}
          />
        </div>
      )}
    </div>
  )
}
