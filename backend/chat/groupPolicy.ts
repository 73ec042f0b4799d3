import type { Person } from '../people/People.ts'
import type { Group } from './Group.ts'

/** What a group takes and shows, as the list of groups tells it. */
export interface GroupPolicy {
  manual_pdf_allowed: boolean
  intermediate_pdf_allowed: boolean
  revision: number
  pdf_disabled_at?: string
  processing_cards_allowed?: boolean
  processing_private_review?: boolean
  processing_source_group_id?: string
}

export const openPolicy = (): GroupPolicy => ({
  manual_pdf_allowed: true,
  intermediate_pdf_allowed: true,
  revision: 0,
})

export const policyJson = ({ policy }: Group, now: Date) => ({ ...policy, server_now: now.toISOString() })

/** Salesmen photograph paper: what they send is read, and a PDF isn't. */
export const takesPdf = ({ policy }: Group, by: Person, now: Date): boolean =>
  by.role !== 'salesman' &&
  policy.manual_pdf_allowed &&
  !(policy.pdf_disabled_at && now >= new Date(policy.pdf_disabled_at))
