import { useState } from 'react'
import { type AIIssue, hasIssues, type ItemInsight } from '#classic/data/sales/sales/AIValidationResult.ts'
import { Segment } from '#kit/controls/Segment.tsx'
import { BulbIcon, CheckCircleIcon, ForwardIcon, SparkleIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { type AILanguage, issueWords, popupWords, verdictOf } from './issueWords.ts'
import styles from './popup.module.css'
import toned from './tones.module.css'
import { ToneIcon, toneOfSeverity } from './tones.tsx'

const LANGUAGES = [
  { value: 'english', label: 'EN', testId: 'ai-popup-en' },
  { value: 'hinglish', label: 'HI', testId: 'ai-popup-hi' },
] as const

/** One product of a sale beside what its page says. It has its own two languages, whatever the app speaks. */
export default function AIProductIssuePopup({ insight }: ScreenProps<{ insight: ItemInsight }>) {
  const [language, setLanguage] = useState<AILanguage>('hinglish')
  const t = popupWords[language]
  const { tone, ...verdict } = verdictOf(insight.status)
  return (
    <div className={`${toned.tone} ${styles.popup}`} data-verdict={tone}>
      <SheetHead
        title={
          <span className={styles.language}>
            <Segment items={LANGUAGES} value={language} label="Language" onPick={setLanguage} />
          </span>
        }
      />
      <header className={styles.verdict}>
        <p className={styles.badge}>
          <ToneIcon tone={tone} size={20} />
          {verdict[language]}
        </p>
        <h3>{insight.productName}</h3>
        <p className={styles.match}>
          {Math.round(insight.matchConfidence)}% {t.match}
        </p>
      </header>
      {hasIssues(insight) ? (
        <>
          <p className={styles.found}>
            <SparkleIcon width={18} height={18} aria-hidden="true" />
            {t.foundIssues}
          </p>
          {insight.issues.map((issue, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two issues may say the same, and the list never changes
            <Issue key={at} issue={issue} language={language} />
          ))}
        </>
      ) : (
        <div className={`${toned.tone} ${styles.right}`} data-verdict="good">
          <CheckCircleIcon width={56} height={56} aria-hidden="true" />
          <b>{t.allCorrect}</b>
          <span>{t.matchesReceipt}</span>
        </div>
      )}
    </div>
  )
}

function Issue({ issue, language }: { issue: AIIssue; language: AILanguage }) {
  const t = popupWords[language]
  const tone = toneOfSeverity(issue.severity)
  const { label, message, hint } = issueWords(issue, language)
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
          <ForwardIcon width={18} height={18} aria-hidden="true" />
          <div className={toned.tone} data-verdict="good">
            <Value caption={t.receiptShows} value={issue.ocrValue} />
          </div>
        </div>
      )}
      {issue.suggestion && (
        <p className={styles.hint}>
          <BulbIcon width={16} height={16} aria-hidden="true" />
          {hint}
        </p>
      )}
    </section>
  )
}

const Value = ({ caption, value }: { caption: string; value: string }) => (
  <p className={styles.value}>
    <small>{caption.toUpperCase()}</small>
    <b className={toned.wash}>{value || '-'}</b>
  </p>
)
