/*
 * Shows one page of evidence: where it came from, its hash, the lines read from it and who
 * approved it. Details and lines are two separate loads for the same evidenceId, so either can
 * appear, or fail with its own message, without the other. What the details lack is filled from
 * the card and the props that the screen was opened with. Results pass through answerOf to fit a
 * Load, and whyNot turns a Load's failure back into an evidence text.
 */
import { observer } from 'mobx-react-lite'
import styles from '#classic/features/papers/evidence/evidence.module.css'
import { BvHeader } from '#classic/kit/layout/BvHeader.tsx'
import { Load } from '#core/async/Load.ts'
import { formatPlainRupees } from '#core/money/amountText.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { formatDate } from '#core/time/dateText.ts'
import { EvidenceHttpApi } from '#data/papers/evidence/EvidenceHttpApi.ts'
import type { EvidenceErrorCode, EvidenceResult } from '#data/papers/evidence/EvidenceResult.ts'
import { evidenceErrorText, wireCode } from '#data/papers/evidence/evidenceErrorText.ts'
import type { EvidenceLine, EvidenceLinesPage } from '#data/papers/evidence/evidenceRecords.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvSection } from '#kit/layout/FormText.tsx'
import { BvKV } from '#kit/layout/KeyValue.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { BvKankaal } from '#kit/layout/Skeleton.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import type { InspectorPageInput } from '#unopened/papers/evidence/screens.ts'

/**
 * A Load is given an ApiResponse, so the result is rewrapped. The error's code and Hindi text go
 * along, its details do not, and an empty text is left out altogether.
 */
async function answerOf<T>(asked: Promise<EvidenceResult<T>>): Promise<ApiResponse<T>> {
  const result = await asked
  if (result.ok) return new ApiResponse({ success: true, data: result.value })
  const { messageHi: said, code } = result.error
  return new ApiResponse<T>({ success: false, code, ...(said && { said }) })
}

/**
 * Rebuilds just enough of an evidence error to look up its text. A failure without a code counts
 * as 'anjaan', and where there is no text the caller's own words are shown with the code behind
 * them.
 */
function whyNot({ failure }: Load<unknown>, missing: string): string {
  const code = (failure?.code ?? 'anjaan') as EvidenceErrorCode
  return evidenceErrorText({ code, messageHi: failure?.said, details: {} }) ?? `${missing} (${wireCode({ code })})`
}

/**
 * Compared in lower case, so 'Manual' counts as well. A line without a source becomes '' and isn't
 * counted.
 */
const HUMAN = ['insaan', 'haath', 'hint', 'human', 'manual']
const isByHand = ({ source = '' }: EvidenceLine) => HUMAN.includes(source.toLowerCase())
const LANES = { green: 'Hari', yellow: 'Peeli', red: 'Laal' } as const
/** By India's clock, whatever zone the phone is set to. */
const clockIn = (time: Date) => formatDate(time, 'h:mm a', 'india')
const dateOf = (time: Date) => formatDate(time, 'dd MMM yyyy', 'india')

export default observer(function InspectorPageScreen(props: ScreenProps<InspectorPageInput>) {
  const { shopName, evidenceId, fileName, card, pageNumber = 1, close } = props
  // Both loads depend on evidenceId: another page of evidence gets new loads instead of the old
  // answers.
  const metaLoad = useLoad(
    (app) => new Load(app, () => answerOf(app.get(EvidenceHttpApi).getMeta(evidenceId))),
    [evidenceId],
  )
  const linesLoad = useLoad(
    (app) => new Load(app, () => answerOf(app.get(EvidenceHttpApi).getLines(evidenceId))),
    [evidenceId],
  )
  const { value: meta } = metaLoad
  const { value: page } = linesLoad
  // The server's details win, and the card fills in while they are on their way or when they have
  // failed.
  const day = meta?.tradingDate ?? card?.tradingDate
  const dayText = day && formatDate(day, 'dd MMM yyyy')
  // The time of arrival, or else the time of recording; the bottom row shows the same one beside
  // the sender.
  const arrived = meta?.receivedAt ?? meta?.recordedAt
  // An empty name counts as missing here, hence || where the neighbours use ??.
  const sender = meta?.submittedByName || card?.submittedBy.name
  const sha256 = meta?.sha256 ?? props.sha256
  const pageCount = page?.pageCount ?? meta?.pageCount
  // Tells a hash that may still come, shown as '…', from one that the server didn't give.
  const isMetaComing = !meta && !metaLoad.hasFailed
  // Either part may be missing, so both are filtered before they are joined, and the paragraph
  // goes when neither is there. A '~' marks a time that is only estimated.
  const arrival = [
    arrived && `Aaya ${dateOf(arrived)}, ${meta?.receivedAtEstimated ? '~' : ''}${clockIn(arrived)} IST`,
    sender && `bheja ${sender} ne`,
  ]
  const approver = card?.approvedBy?.name
  // Stays 0 until the lines have come, and a 0 is left out of the lane's row.
  const byHand = page?.lines.filter(isByHand).length ?? 0
  return (
    <Page
      look="bv"
      pad="12px 14px 24px"
      top={
        <BvHeader
          back="Back"
          title="Inspector panna"
          subtitle={[shopName, dayText].filter(Boolean).join(' · ')}
          onBack={close}
        />
      }
      onRefresh={() => Promise.all([metaLoad.load(), linesLoad.load()])}
      testId="inspector"
    >
      <BvSection caption={`Panna ${pageNumber} — parcha`} top={0} />
      <BvCard>
        <div className={styles.page}>
          <p className={styles.title}>
            <b>{[shopName.toUpperCase(), dayText].filter(Boolean).join(' · ')}</b>
            {`Parcha ${pageNumber}${pageCount ? ` / ${pageCount}` : ''}`}
          </p>
          <div className={styles.evidence}>
            <p className={styles.picture}>{fileName || 'tasveer is panne par nahi'}</p>
            <p className={styles.hash} data-testid="inspector-sha256">
              {sha256 ? `sha256 ${sha256}` : isMetaComing ? 'sha256 …' : 'sha256 server se nahi mila'}
            </p>
            {arrival.some(Boolean) && <p data-testid="inspector-aaya">{arrival.filter(Boolean).join(' · ')}</p>}
            {metaLoad.hasFailed && <p className={styles.fault}>{whyNot(metaLoad, 'byora nahi mila')}</p>}
          </div>
          {page ? (
            <Lines page={page} />
          ) : linesLoad.hasFailed ? (
            <p className={styles.fault} data-testid="inspector-pankti-error">
              {whyNot(linesLoad, 'pankti nahi mili')}
            </p>
          ) : (
            <BvKankaal rows={2} />
          )}
          {(sender || card) && (
            <div>
              {sender && (
                <BvKV
                  labelWidth={92}
                  label="Bheja"
                  value={[sender, arrived && clockIn(arrived)].filter(Boolean).join(' · ')}
                />
              )}
              {approver && (
                <BvKV
                  labelWidth={92}
                  label="Manzoor kiya"
                  value={[approver, card?.approvedAt && clockIn(card.approvedAt)].filter(Boolean).join(' · ')}
                />
              )}
              {card && (
                <BvKV
                  labelWidth={92}
                  label="Lane"
                  value={[LANES[card.lane], byHand > 0 && `${byHand} line insaan se`].filter(Boolean).join(' · ')}
                />
              )}
            </div>
          )}
        </div>
      </BvCard>
    </Page>
  )
})

/** What was read, and whether a machine or somebody's hand has read it. */
function Lines({ page: { lines, footer } }: { page: EvidenceLinesPage }) {
  // An answer with no lines is not a failure: the server was reached and counted 0. Failed loads
  // are told by the screen itself.
  if (lines.length === 0) return <p className={shared.soft12}>Is panne par koi pankti nahi (server: 0)</p>
  // One line with a value is enough for the column. The footer depends on it too: its cells span 2
  // + 2 of four columns, or 2 + 1 of three.
  const hasValues = lines.some(({ value }) => value !== undefined)
  // Without a single source the last column only tells printed from handwritten, so its heading
  // changes. In a mixed table each line without a source falls back to that word.
  const hasSources = lines.some(({ source }) => source)
  return (
    <table className={styles.lines}>
      <thead>
        <tr>
          <th>Brand</th>
          <th>Qty</th>
          {hasValues && <th>Value</th>}
          <th>{hasSources ? 'Padha' : 'Kaisa'}</th>
        </tr>
      </thead>
      <tbody>
        {lines.map((line, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a page may name the same bottle twice, and no line moves
          <tr key={at}>
            <td>{line.item}</td>
            <td>{line.read}</td>
            {hasValues && <td>{formatPlainRupees(line.value)}</td>}
            <td data-by-hand={isByHand(line) || undefined}>{line.source || (line.printed ? 'chhapa' : 'haath')}</td>
          </tr>
        ))}
      </tbody>
      {footer?.printedTotal !== undefined && (
        <tfoot>
          <tr>
            <td colSpan={2}>Parche ka chhapa jod</td>
            <td colSpan={hasValues ? 2 : 1}>{formatPlainRupees(footer.printedTotal)}</td>
          </tr>
        </tfoot>
      )}
    </table>
  )
}
