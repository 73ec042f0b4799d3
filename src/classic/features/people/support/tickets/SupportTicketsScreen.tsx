/*
 * Lists the user's tickets and leads to a single one or to a new one. One Load feeds the list.
 * Whatever opens above it is awaited, and then the load runs again, so that the list shows what
 * has changed in the meantime. The cards only draw a ticket and pass the tap on.
 */
import { observer } from 'mobx-react-lite'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Load } from '#core/async/Load.ts'
import { type SupportTicket, SupportTickets } from '#data/people/support/SupportTickets.ts'
import { AddIcon, TicketIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { supportTexts } from '../texts/index.ts'
import { newTicketSheet, ticketThreadScreen } from './doors.ts'
import styles from './tickets.module.css'
import { categoryLabel, TicketStatus, useAgeOf } from './ticketWords.tsx'

export default function SupportTicketsScreen({ close }: ScreenProps<object>) {
  const t = useTexts(supportTexts)
  const older = useTexts(olderTexts)
  const tickets = useLoad((app) => new Load(app, (kept) => kept.get(SupportTickets).list()), [])
  // Needs no more than the id and the subject, so it serves a card's ticket as well as what the
  // new ticket sheet answers. The load waits until the thread is closed: a reply or an answer read
  // there may have changed the status, the time or the dot.
  const show = async ({ id, subject }: Pick<SupportTicket, 'id' | 'subject'>) => {
    await open(ticketThreadScreen, { id, subject })
    await tickets.load()
  }
  // A ticket just made is opened at once, and `show` loads the list afterwards. So the list is
  // loaded once on either way.
  const write = async () => {
    const made = await open(newTicketSheet)
    // Without one it may have got there all the same.
    await (made ? show(made) : tickets.load())
  }
  return (
    <Page testId="tickets" onRefresh={tickets.load} title={t.myTickets} onBack={close}>
      <LoadView
        of={tickets}
        isEmptyGood
        failed={t.ticketsNotLoaded}
        retry={older.tryAgain}
        retryTestId="tickets-again"
        empty={
          <ModernEmptyState icon={<TicketIcon />} title={t.noTickets} text={t.noTicketsHint} testId="tickets-none" />
        }
      >
        {(all) => (
          <div className={styles.list}>
            {all.map((ticket) => (
              <TicketCard key={ticket.id} ticket={ticket} onTap={() => show(ticket)} />
            ))}
          </div>
        )}
      </LoadView>
      <ModernFAB label={t.newTicket} icon={<AddIcon />} testId="ticket-new" onTap={write} />
    </Page>
  )
}

/**
 * The dot for an answer takes the place of the chevron; a card never has both.
 */
const TicketCard = observer(function TicketCard({ ticket, onTap }: { ticket: SupportTicket; onTap: () => unknown }) {
  const t = useTexts(supportTexts)
  const { subject, status, category, changedAt, isAnswered } = ticket
  const ageOf = useAgeOf()
  // Empty parts are dropped before joining, so that no separator is left over. Category 'refund',
  // which isn't among CATEGORIES, without a time gives 'refund' and not 'refund · '. The status
  // isn't part of this line, as it is drawn as a tag before it.
  const about = [categoryLabel(t, category), ageOf(changedAt, useNow())].filter(Boolean).join(' · ')
  return (
    <Card pad={14} testId="ticket" onTap={onTap}>
      <Row
        inCard
        chevron={!isAnswered}
        title={subject}
        sub={
          <span className={styles.about}>
            {status && <TicketStatus status={status} />}
            {about}
          </span>
        }
        trail={isAnswered && <i className={styles.dot} role="img" aria-label={t.answered} />}
      />
    </Card>
  )
})
