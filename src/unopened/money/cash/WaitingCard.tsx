/*
 * Shows one request for cash or one hand-over of collected cash, folded to person, amount and time
 * left. WaitingCard tells the two kinds apart and takes the person from the matching field, then
 * gives the opened part to Request or Collection, where the answer buttons are. Time is measured
 * against the now that is passed in, so the remaining time, the urgent look and the expired state
 * agree with one another. What is open is held by the parent, as isOpen and onToggle show.
 */
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { CashCollection } from '#data/money/cash/CashCollection.ts'
import { type CashRequest, effectiveStatus, timeLeft } from '#data/money/cash/CashRequest.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { ClockIcon, NotesIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { AnswerButtons } from './AnswerButtons.tsx'
import { askWhyRejected } from './askWhyRejected.ts'
import styles from './cash.module.css'
import { roleWords } from './entryLook.ts'
import { Letters } from './Letters.tsx'

/**
 * Three minutes in milliseconds. The comparison is strict, so with exactly 180000 left a card
 * isn't urgent yet.
 */
const URGENT_MS = 180_000

interface Props {
  about: CashRequest | CashCollection
  /** What tells him from a colleague of the same name. */
  details?: string | undefined
  /** The server's time. */
  now: Date
  isOpen: boolean
  onToggle: (id: string) => void
}

/** Cash that somebody asks for, or has handed over. */
export function WaitingCard({ about, details, now, isOpen, onToggle }: Props) {
  const { id, amount, expiresAt } = about
  // The two types are told apart by whether the field exists, not by its value, so a request whose
  // requester is undefined or null still counts as one as long as the key is there.
  const isRequest = 'requester' in about
  const person = isRequest ? about.requester : about.fromUser
  // Stands in for a missing person and for an empty name alike. Letters gets the bare name
  // instead, so that its own fallback letter is used and not the letters of "Unknown User".
  const name = person?.name || 'Unknown User'
  const left = timeLeft(about, now)
  // The time left has to be checked first, because expiresAt may be missing and is read here
  // without a check. At 12:00:00, a request that expires at 12:02:30 has 150000 ms left and is
  // urgent, while one that expires at 12:05:00 is not.
  const isUrgent = left !== undefined && expiresAt!.getTime() - now.getTime() < URGENT_MS
  return (
    <Card line={isUrgent ? 'var(--red-live)' : undefined} testId={`waiting-${id}`}>
      <div className={styles.waiting} data-urgent={isUrgent || undefined}>
        <Tap className={styles.head} aria-expanded={isOpen} testId={`waiting-${id}-open`} onTap={() => onToggle(id)}>
          <Letters name={person?.name ?? ''} />
          <span className={styles.words}>
            <b>{name}</b>
            <small>{[roleWords(person?.role || 'unknown'), details].filter(Boolean).join(' · ')}</small>
          </span>
          <span className={styles.side}>
            <b>{formatRupees(amount)}</b>
            {left && (
              <small className={styles.left} data-testid={`waiting-${id}-left`}>
                {left}
              </small>
            )}
          </span>
        </Tap>
        {isUrgent && (
          <p className={styles.urgent}>
            <WarningIcon width={18} />
            {isRequest ? 'URGENT: Request expiring soon' : 'URGENT - Expiring Soon!'}
          </p>
        )}
        {isOpen && (
          <div className={styles.more}>
            {isRequest ? <Request about={about} name={name} now={now} /> : <Collection about={about} />}
          </div>
        )}
      </div>
    </Card>
  )
}

/**
 * Judges the request by effectiveStatus at the given now, not by a stored status alone, and puts
 * the expired strip in place of the answer buttons. A card that stands open therefore loses its
 * buttons on the first render whose now makes it expired.
 */
function Request({ about, name, now }: { about: CashRequest; name: string; now: Date }) {
  const { reason, requestDate } = about
  // Asks through askReason directly and not through askWhyRejected, since a request has its own
  // wording, names the person and passes its own text for a missing reason.
  const askWhy = () =>
    askReason({
      title: 'Reject Cash Request',
      text: `Are you sure you want to reject this request from ${name}?`,
      label: 'Rejection Reason (Required)',
      hint: 'Enter reason for rejection...',
      missing: 'Please provide a reason for rejection',
      yes: 'Reject',
      no: 'Cancel',
      danger: true,
      fieldTestId: 'reject-reason',
      yesTestId: 'reject-yes',
    })
  return (
    <>
      {reason && (
        <p className={styles.fact}>
          <NotesIcon width={18} />
          <span>
            <small>Reason:</small>
            {reason}
          </span>
        </p>
      )}
      {requestDate && (
        <p className={styles.fact}>
          <ClockIcon width={18} />
          Requested: {formatDate(requestDate, 'MMM dd, yyyy HH:mm')}
        </p>
      )}
      {effectiveStatus(about, now) === 'expired' ? (
        <Expired />
      ) : (
        <AnswerButtons about={about} kind="request" askWhy={askWhy} />
      )}
    </>
  )
}

export const Expired = () => (
  <Strip tone="bad" icon={<ClockIcon />}>
    This request has expired
  </Strip>
)

/**
 * A hand-over has no expired state here, so its answer buttons show whenever the card is open. Its
 * rejection shares askWhyRejected with deposits and differs from them in the title.
 */
const Collection = ({ about }: { about: CashCollection }) => (
  <>
    {about.notes && (
      <p className={styles.fact}>
        <NotesIcon width={18} />
        <span>
          <small>Notes:</small>
          {about.notes}
        </span>
      </p>
    )}
    <AnswerButtons about={about} kind="collection" askWhy={() => askWhyRejected('Reject Collection')} />
  </>
)
