import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import type { SupportTicket } from '#data/people/support/SupportTickets.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

type OpenedTicket = Pick<SupportTicket, 'id' | 'subject'>

/** What was written in one ticket, and the line to go on. */
export const ticketThreadScreen = defineScreen<OpenedTicket>(() => import(`./TicketThreadScreen.tsx`))

/** Answers the ticket once the support has it. A stray tap doesn't take what is half written. */
export const newTicketSheet = defineSheet<object, OpenedTicket>(() => import(`./NewTicketSheet.tsx`), {
  maxHeight: 0.95,
  dismissable: 'back',
})
