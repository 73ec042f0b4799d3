/*
 * Shows one cash deposit that waits for an answer, as a card whose lower part folds out. It keeps
 * no state of its own: isOpen comes in from the parent, and a tap on the head or on the text
 * button hands the id back through onToggle, so the parent decides what stands open. The answer
 * buttons are there while the card is folded too, and a rejection takes its reason from
 * askWhyRejected.
 */
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CalendarIcon, LessIcon, OpenIcon, ShopIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { NoteChip } from '#unopened/kit/cash/NoteChip.tsx'
import { BankReceipt } from '#unopened/kit/photos/BankReceipt.tsx'
import { AnswerButtons } from './AnswerButtons.tsx'
import { askWhyRejected } from './askWhyRejected.ts'
import styles from './cash.module.css'
import { Letters } from './Letters.tsx'

const NAME_LENGTH = 15
/**
 * A name of exactly 15 characters stays whole, while one of 16 becomes its first 15 and three
 * dots.
 */
const cut = (name: string) => (name.length > NAME_LENGTH ? `${name.slice(0, NAME_LENGTH)}...` : name)

interface Props {
  about: CashSubmission
  isOpen: boolean
  onToggle: (id: string) => void
}

/** Cash that somebody has taken to the bank. */
export function DepositCard({ about, isOpen, onToggle }: Props) {
  const { id, createdByName, shopName, day, amount, bankAccountName } = about
  // The head and the button share this, so that either one opens and closes the card.
  const toggle = () => onToggle(id)
  return (
    <Card testId={`waiting-${id}`}>
      <div className={styles.waiting}>
        <Tap className={styles.head} aria-expanded={isOpen} testId={`waiting-${id}-open`} onTap={toggle}>
          <Letters name={createdByName} />
          <span className={styles.words}>
            <b>{createdByName || 'Unknown User'}</b>
            {shopName && (
              <small>
                <ShopIcon width={14} /> {shopName}
              </small>
            )}
            {day && (
              <small>
                <CalendarIcon width={14} /> {formatDate(day, 'MMM d')}
              </small>
            )}
          </span>
          <span className={styles.side}>
            <b className={styles.in}>{formatRupees(amount)}</b>
            {bankAccountName && <small>{cut(bankAccountName)}</small>}
          </span>
        </Tap>
        <CustomButton
          kind="text"
          fontSize={14}
          icon={isOpen ? <LessIcon /> : <OpenIcon />}
          label={isOpen ? 'Less' : 'Details'}
          testId={`waiting-${id}-details`}
          onTap={toggle}
        />
        <AnswerButtons about={about} kind="deposit" askWhy={() => askWhyRejected('Reject Submission')} />
        {isOpen && <Details about={about} />}
      </div>
    </Card>
  )
}

/**
 * The notes come as pairs of note and count, and spreading them into an array gives them a map
 * method. A count of 0 yields false, which React draws as nothing, and 4 notes of 500 make a row
 * worth 2000. The receipt and the remark bring their headings with them, so neither leaves a bare
 * heading behind.
 */
const Details = ({ about: { notes, receiptPhotoUrl, remark } }: { about: CashSubmission }) => (
  <div className={styles.more}>
    <h3>Denomination Breakdown</h3>
    {[...notes].map(
      ([note, count]) =>
        count > 0 && (
          <p key={note} className={styles.note}>
            <NoteChip note={note} />
            <span>{count} notes</span>
            <b>{formatRupees(note * count)}</b>
          </p>
        ),
    )}
    {receiptPhotoUrl && (
      <>
        <h3>Bank Receipt</h3>
        <BankReceipt url={receiptPhotoUrl} testId="waiting-receipt" />
      </>
    )}
    {remark && (
      <>
        <h3>Notes</h3>
        <p>{remark}</p>
      </>
    )}
  </div>
)
