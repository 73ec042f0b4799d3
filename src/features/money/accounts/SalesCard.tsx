/*
 * Shows how the sales of the chosen period were paid, under a period picker that passes each
 * change to `state.show`. The outer card draws only the frame; `Figures` reads the sales from the
 * shared state and settles which one of several views fits: a retry line, placeholders, the sums,
 * or a word on why there are none. A tap on a retry line loads the sales alone, not the cash.
 */
import { observer } from 'mobx-react-lite'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { useAge } from '#kit/layout/LoadView.tsx'
import { useOnceOnline } from '#kit/layout/useOnceOnline.ts'
import { OtherPayments } from '#kit/sales/OtherPayments.tsx'
import { paidText } from '#kit/sales/paidText.ts'
import { V2BikriExplorer } from '#kit/sales-period/V2BikriExplorer.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './accounts.module.css'
import type { KhateState } from './KhateState.ts'

interface Props {
  state: KhateState
  isOfNow: boolean
}

/** How the shop's sales of a period were paid. */
export const SalesCard = observer(function SalesCard({ state, isOfNow }: Props) {
  const { recordedTotal } = useTexts(salesTexts)
  return (
    <Card look="v2" pad="4px 0 14px" testId="v2-khate-bikri">
      <div className={styles.period}>
        <V2BikriExplorer range={state.range} title={recordedTotal} onChange={state.show} />
      </div>
      <div className={styles.sales}>
        <Figures state={state} isOfNow={isOfNow} />
      </div>
    </Card>
  )
})

const Figures = observer(function Figures({ state, isOfNow }: Props) {
  const t = useTexts(salesTexts)
  // `state.sales` is undefined while all shops are in view, so all three may be undefined here.
  const { value, hasFailed, readAt } = state.sales ?? {}
  // When the cash is old as well, the top of the page says so for both.
  const age = useAge(hasFailed && value && !(state.cash.hasFailed && state.cash.value) ? readAt : undefined)
  // The comparison turns a missing `hasFailed` into false, so the hook gets either false or the
  // function.
  useOnceOnline(hasFailed === true && state.refreshSales)
  const retry = (tone: string, name: string, text: string) => (
    <Tap className={styles.line} data-tone={tone} testId={`v2-khate-bikri-${name}`} onTap={state.loadSales}>
      {text}
    </Tap>
  )
  // The order of these cases matters. A failure without figures must come before the placeholders,
  // or the card would show "…" with no way to retry. Figures that aren't of now are hidden even
  // when there is a value. Incomplete ones give way to a retry line, so no sum that is too low is
  // shown.
  if (isOfNow && hasFailed && !value) return retry('bad', 'gira', t.saleSheetsRetry)
  if (!isOfNow || !value) return <Paid />
  if (value.adhoora) return retry('warn', 'adhoora', t.salesSheetsRetry)
  return (
    <>
      {age && retry('warn', 'gira', age)}
      {value.parche > 0 ? (
        <>
          <Paid cash={paidText(value.nakad, value.unsaid)} upi={paidText(value.upi, value.unsaid)} />
          <OtherPayments {...value} />
          <p className={styles.small} data-testid="v2-khate-bikri-note">
            {t.fromRecordedSheets(value.parche)}
          </p>
        </>
      ) : (
        <p className={styles.soft} data-testid="v2-khate-bikri-khaali">
          {value.rawCount < 1 ? t.noSheetsInPeriod : t.noApprovedOrPending}
        </p>
      )}
    </>
  )
})

/** Without figures while they are on their way. */
function Paid({ cash = '…', upi = '…' }: { cash?: string; upi?: string }) {
  const t = useTexts(salesTexts)
  return (
    <dl className={styles.paid}>
      <div>
        <dt>{t.cashOnSheets}</dt>
        <dd data-testid="v2-khate-bikri-nakad">{cash}</dd>
      </div>
      <div>
        <dt>{t.upiOnSheets}</dt>
        <dd data-testid="v2-khate-bikri-upi">{upi}</dd>
      </div>
    </dl>
  )
}
