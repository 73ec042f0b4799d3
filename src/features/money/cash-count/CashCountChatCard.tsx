/*
 * Draws a recorded cash count as a card in the chat: a table of notes, the sum, the number of
 * pieces, and a button that unfolds the day and purpose. All of it comes from one summary and
 * nothing here changes the count. The amount of a row is worked out here, while the grand total is
 * shown as the summary gives it.
 */
import { useId, useState } from 'react'
import { formatRupees, groupIndian } from '#core/money/rupees.ts'
import type { CashCountChatSummary } from '#data/money/cash/count/CashCountChatSummary.ts'
import { piecesOf } from '#data/money/cash/count/CountedNotes.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { InfoIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './CashCountChatCard.module.css'
import { dayOfCount } from './countWords.ts'

export interface CardProps {
  readonly summary: CashCountChatSummary
}

const rupees = (amount: number) => formatRupees(amount, { paise: 'cut', minus: '-₹' })

/** A recorded count in the chat, note by note. */
export default function CashCountChatCard({ summary }: CardProps) {
  const { configText } = useApp().get(Bhasha)
  const { messageId, notes, totalRupees } = summary
  // Notes counted as 0 would only lengthen the table: 500 × 2 and 100 × 0 give the one row for
  // 500.
  const counted = [...notes].filter(([, count]) => count > 0)
  // A count of nothing but zeros keeps its rows. Otherwise a recorded "no cash" would show an
  // empty table.
  const rows = counted.length > 0 ? counted : [...notes]
  return (
    <div className={styles.card} data-testid={`cash-count-chat-card-${messageId}`}>
      <div className={styles.head}>
        <b>{configText('count.total')}</b>
        <Info summary={summary} />
      </div>
      <table className={styles.table}>
        <thead>
          <tr>
            <th>{configText('count.note_header')}</th>
            <th>{configText('count.quantity_header')}</th>
            <th>{configText('count.amount_header')}</th>
          </tr>
        </thead>
        <tbody>
          {rows.map(([note, count]) => (
            <tr key={note} data-testid={`cash-chat-row-${note}`}>
              <td>{rupees(note)} ×</td>
              <td>{groupIndian(String(count))}</td>
              <td>{rupees(note * count)}</td>
            </tr>
          ))}
        </tbody>
      </table>
      <p className={styles.total}>
        <b>{configText('count.grand_total')}</b>
        <b className={styles.sum} data-testid="cash-chat-total">
          {rupees(totalRupees)}
        </b>
      </p>
      <p className={styles.pieces} data-testid="cash-chat-total-notes">
        {configText('count.total_notes', { count: groupIndian(String(piecesOf(notes))) })}
      </p>
    </div>
  )
}

/** Tells of which day the count is, and that no money has moved. */
function Info({ summary }: CardProps) {
  const bhasha = useApp().get(Bhasha)
  const { configText } = bhasha
  // A tap toggles the tip, and losing focus closes it, so a tap elsewhere needs no listener on the
  // document.
  const [isOpen, setOpen] = useState(false)
  // Several cards can stand in one chat, so the id that ties the button to its tip must differ for
  // each. The tip is hidden rather than left out, which keeps a target for aria-controls.
  const id = useId()
  return (
    <>
      <Tap
        className={styles.info}
        aria-label={configText('count.info')}
        aria-expanded={isOpen}
        aria-controls={id}
        testId="cash-chat-info"
        onBlur={() => setOpen(false)}
        onTap={() => setOpen(!isOpen)}
      >
        <InfoIcon width={22} />
      </Tap>
      <div id={id} className={styles.tip} role="status" hidden={!isOpen}>
        <p>{dayOfCount(bhasha, summary)}</p>
        <p>{summary.purpose === 'day' ? configText('count.day') : configText('count.night')}</p>
        <p>{configText('count.only')}</p>
      </div>
    </>
  )
}
