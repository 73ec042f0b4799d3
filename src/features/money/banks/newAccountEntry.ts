/*
 * Ties the typed fields of the new-account form to the `newAccount` part of `BankAccounts`, as one
 * entry that can be saved.
 */
import type { App } from '#core/App.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { TypedFields } from '#core/pending/EntryRules.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { newAccountFrom, type TypedAccount, typedAgain } from '#data/money/banks/bankRules.ts'

/** A new bank account. `typed` reads a `TypedAccount`. */
export const newAccountEntry = (app: App, typed: TypedFields) =>
  new Entry(app, {
    form: 'bank-account',
    typed,
    waits: false,
    day: 'none',
    // Reads the fields when called, so it gets what is typed by then. The cast relies on the
    // caller passing matching fields.
    request: () => newAccountFrom(typed.read() as unknown as TypedAccount),
    older: [{ name: 'bank-account', place: '', typed: typedAgain }],
    ...app.get(BankAccounts).newAccount,
  })
