/*
 * Two closing pages of the setup: one for rows that went to the team, one for register pages that
 * are read later. The first takes its counts and the refused rows from the shared state, the
 * second shows fixed texts. Both leave through the callback they are given and change nothing
 * themselves.
 */
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CheckCircleIcon, HourglassIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import styles from './steps.module.css'

/**
 * With 11 refused rows, 8 are listed and a last line tells of 3 more.
 */
const MOST_ROWS = 8

/** Our team has the rows, but for those that it couldn't use. */
export function SentToTeam({ state, onEnd }: { state: StockSetupState; onEnd: () => void }) {
  const { configText } = useApp().get(Bhasha)
  const { stockBeingChecked, rowsSent } = useTexts(stockTexts)
  const t = useTexts(stockSetupTexts)
  // Without a result the counts are 0, and just the heading and the button are left. With 12 sent
  // and 9 taken both numbers are told. If 0 or all 12 were taken, the plain count of sent rows
  // stands there, so a count of 0 isn't shown as a loss.
  const { sent = 0, taken = 0, refused = [] } = state.sentRows ?? {}
  return (
    <div className={styles.end}>
      <span data-tone="wait">
        <HourglassIcon width={36} />
      </span>
      <h2 data-testid="stock-parkhi-jaanch">{stockBeingChecked}</h2>
      {sent > 0 && (
        <p data-testid="parkhi-ginti">{taken <= 0 || taken === sent ? rowsSent(sent) : t.rowsTaken(sent, taken)}</p>
      )}
      {refused.length > 0 && (
        <Strip tone="warn" testId="parkhi-na-padhi">
          <b>{t.rowsNotRead}</b>
          {refused.slice(0, MOST_ROWS).map(({ rowNumber, brandName, size }) => {
            // Row numbers start at 1. A lower one gives false, which the filter below drops, so
            // the line begins with the brand instead.
            const row = rowNumber >= 1 && configText('stock.row', { n: rowNumber })
            const words = [row, brandName, size].filter(Boolean).join(' · ')
            return <small key={`${rowNumber} ${words}`}>{words}</small>
          })}
          {refused.length > MOST_ROWS && <small>{t.moreRows(refused.length - MOST_ROWS)}</small>}
        </Strip>
      )}
      <CustomButton label={configText('stock.submit.ok')} testId="stock-parkhi-theek" onTap={onEnd} />
    </div>
  )
}

/** The pages are read without him. */
export function Queued({ onEnd }: { onEnd: () => void }) {
  // Needs no state: by now the pages are sent, and no count or error is told here.
  const { configText } = useApp().get(Bhasha)
  const { registerSubmitted, readingInBackground } = useTexts(saleSheetTexts)
  return (
    <div className={styles.end}>
      <span>
        <CheckCircleIcon width={40} />
      </span>
      <h2 data-testid="stock-jama-title">{registerSubmitted}</h2>
      <p data-testid="stock-jama-body">{readingInBackground}</p>
      <CustomButton label={configText('stock.submit.ok')} testId="stock-jama-theek" onTap={onEnd} />
    </div>
  )
}
