/*
 * Shows what the check found for one product of a sale, in a language chosen on the popup itself.
 * The chosen language picks one set of texts, which the verdict, the captions and every issue then
 * share. The status of the insight sets the overall tone, while each issue takes its tone from its
 * own severity. A product without issues gets a confirmation instead of the list.
 */
import { useState } from 'react'
import { type AIIssue, hasIssues, type ItemInsight } from '#data/sales/sale-entry/AIValidationResult.ts'
import { Segment } from '#kit/controls/Segment.tsx'
import { BulbIcon, CheckCircleIcon, ForwardIcon, SparkleIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { type IssueTexts, issueVerdict, issueWords } from './issueWords.ts'
import styles from './popup.module.css'
import en from './product-issue/texts/en.ts'
import hi from './product-issue/texts/hi.ts'
import { productIssueTexts } from './product-issue/texts/index.ts'
import { saleReviewTexts } from './texts/index.ts'
import toned from './tones.module.css'
import { ToneIcon, toneOfSeverity } from './tones.tsx'

/**
 * Both sets are imported directly, so they are at hand whatever language the app has loaded.
 */
const WORDS = { en, hi }
const CHOICES = [
  { value: 'en', label: 'EN', testId: 'ai-popup-en' },
  { value: 'hi', label: 'HI', testId: 'ai-popup-hi' },
] as const

/**
 * One product of a sale beside what its page says. It can be read in English and in Hindi, whatever the app speaks: the
 * one who has entered the sale may stand beside the one who checks it.
 */
export default function AIProductIssuePopup({ insight }: ScreenProps<{ insight: ItemInsight }>) {
  const own = useTexts(productIssueTexts)
  const { unknownProduct } = useTexts(saleReviewTexts)
  const { language: languageLabel } = useTexts(commonTexts)
  const { language } = useApp().get(Bhasha)
  // True when the app speaks neither of the two fixed languages, so that its own one needs a third
  // choice.
  const hasOwn = language !== 'en' && language !== 'hi'
  // For an app in "mr" the choices are MR, EN and HI; for one in English or Hindi just EN and HI,
  // so neither appears twice.
  const choices = [...(hasOwn ? [{ value: 'own' as const, label: language.toUpperCase() }] : []), ...CHOICES]
  // Starts in the app's own language if that is a third one, otherwise in Hindi, even when the app
  // is in English. This is only the starting value: picking a choice changes the popup and leaves
  // the app's language alone.
  const [chosen, choose] = useState<'own' | 'en' | 'hi'>(hasOwn ? 'own' : 'hi')
  const t = chosen === 'own' ? own : WORDS[chosen]
  // One lookup gives both the key of the verdict text and the tone, so wording and colour can't
  // drift apart.
  const [verdict, tone] = issueVerdict(insight.status)
  // The confidence is already on a scale of 100 and is only rounded here: 86.6 shows as 87%.
  return (
    <div className={`${toned.tone} ${styles.popup}`} data-verdict={tone}>
      <SheetHead
        title={
          <span className={styles.language}>
            <Segment items={choices} value={chosen} label={languageLabel} onPick={choose} />
          </span>
        }
      />
      <header className={styles.verdict}>
        <p className={styles.badge}>
          <ToneIcon tone={tone} size={20} />
          {t[verdict]}
        </p>
        <h3 data-lines="2">{insight.productName || unknownProduct}</h3>
        <p className={styles.match}>
          {Math.round(insight.matchConfidence)}% {t.match}
        </p>
      </header>
      {hasIssues(insight) ? (
        <>
          <p className={styles.found}>
            <SparkleIcon width={18} />
            {t.foundIssues}
          </p>
          {insight.issues.map((issue, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two issues may say the same, and the list never changes
            <Issue key={at} issue={issue} t={t} />
          ))}
        </>
      ) : (
        <div className={`${toned.tone} ${styles.right}`} data-verdict="good">
          <CheckCircleIcon width={56} />
          <b>{t.allCorrect}</b>
          <span>{t.matchesReceipt}</span>
        </div>
      )}
    </div>
  )
}

/**
 * The comparison appears as soon as either side has a value, and the missing side shows a dash.
 * The receipt's side is always in the good tone, whatever the severity. The hint's wording comes
 * from issueWords, but it is shown only if the issue itself carries a suggestion.
 */
function Issue({ issue, t }: { issue: AIIssue; t: IssueTexts }) {
  const tone = toneOfSeverity(issue.severity)
  const { label, message, hint } = issueWords(t, issue)
  return (
    <section className={`${toned.tone} ${styles.issue}`} data-verdict={tone}>
      <span className={`${toned.wash} ${toned.pill}`}>
        <ToneIcon tone={tone} size={14} />
        {label}
      </span>
      <p className={styles.message}>{message}</p>
      {(issue.enteredValue || issue.ocrValue) && (
        <div className={styles.compared}>
          <Value caption={t.youEntered} value={issue.enteredValue} />
          <ForwardIcon width={18} />
          <div className={toned.tone} data-verdict="good">
            <Value caption={t.receiptShows} value={issue.ocrValue} />
          </div>
        </div>
      )}
      {issue.suggestion && (
        <p className={styles.hint}>
          <BulbIcon width={16} />
          {hint}
        </p>
      )}
    </section>
  )
}

/**
 * An empty string becomes a dash, so the box keeps its place. The text "0" isn't empty and is
 * shown as it is.
 */
const Value = ({ caption, value }: { caption: string; value: string }) => (
  <p className={styles.value}>
    <small>{caption.toUpperCase()}</small>
    <b className={toned.wash} data-lines="1">
      {value || '-'}
    </b>
  </p>
)
