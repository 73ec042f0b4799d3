/*
 * Turns the profile or template string of a group into words of the user's language. The two
 * functions part ways on a string they don't know: groupPurpose answers undefined, so its caller
 * has to cope with no text, while templateName falls back to the team discussion.
 */
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { groupTexts } from './texts/index.ts'

/** What a group is for, in full. `profile`: what its shop or its workspace uses it for. */
export function groupPurpose(bhasha: Bhasha, profile: string): string | undefined {
  const t = bhasha.of(groupTexts)
  switch (profile) {
    case 'daily_sales':
    case 'sales':
      return t.shopGroup
    case 'team_discussion':
    case 'daily_discussion':
    case 'discussion':
      return t.teamGroup
    case 'accounts_payments':
      return t.accountsGroup
    case 'cash':
      return t.cashGroup
    case 'bank_deposits':
    case 'bank_deposit':
      return t.bankDepositGroup
    default:
      return undefined
  }
}

/** The same in a few words. */
export function templateName(bhasha: Bhasha, template: string): string {
  // Names come from four text areas, so a template's words stay the same as in the bank and shop
  // screens that own them.
  const t = bhasha.of(chatTexts)
  const own = bhasha.of(groupTexts)
  switch (template) {
    case 'bank_deposits':
      return bhasha.of(bankTexts).bankDeposits
    case 'daily_sales':
      return bhasha.of(shopTexts).shopOperations
    case 'accounts_payments':
      return own.accountsAndPayments
    default:
      return t.teamDiscussion
  }
}
