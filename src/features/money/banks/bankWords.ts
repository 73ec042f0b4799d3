/*
 * Turns the raw kind and type strings of accounts and entries into labels in the user's language.
 * It is a hook, so it has to be called while rendering; the two functions it returns may be called
 * anywhere after that.
 */
import { entryType } from '#data/money/banks/bankRules.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { bankScreenTexts } from './texts/index.ts'

/** What the kinds of accounts and entries are called. */
export function useBankWords() {
  const t = useTexts(bankTexts)
  const screen = useTexts(bankScreenTexts)
  const kinds: Readonly<Record<string, string>> = {
    savings: t.savingsAccount,
    current: t.currentAccount,
    od: t.overdraft,
    cash_credit: t.cashCredit,
  }
  const types: Readonly<Record<string, string>> = {
    deposit: t.deposit,
    withdrawal: t.withdrawal,
    od_usage: t.odUsed,
    od_repayment: screen.odRepayment,
    interest_charge: t.interest,
    bank_charges: t.bankCharges,
    adjustment: screen.adjustment,
  }
  return {
    // A kind without a line above gets the general word instead of undefined.
    kindLabel: (kind: string) => kinds[kind] ?? t.bankAccount,
    // The type goes through `entryType` first, so the keys above are matched against its result,
    // not against the raw string.
    typeLabel: (type: string) => types[entryType(type)] ?? screen.entry,
  }
}
