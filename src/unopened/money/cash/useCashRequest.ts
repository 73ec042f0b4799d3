import { useState } from 'react'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Entry } from '#core/pending/Entry.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import { cashRequestBooking } from '#data/money/cash/cashRequestBooking.ts'
import { useTyped } from '#kit/forms/useTyped.ts'
import { useApp } from '#l10n/useApp.ts'
import { CashLists } from './CashLists.ts'
import { showCashRequestError } from './showCashRequestError.tsx'

/** One request from a form. It says by itself why the server has refused it. */
export function useCashRequest(shopId: () => string | undefined) {
  const app = useApp()
  const { typed, get, change, field, ofEntry } = useTyped({ personId: '', amount: '', reason: '' })
  const [entry] = useState(
    () =>
      new Entry(app, {
        form: 'older-cash-request',
        typed: ofEntry,
        waits: false,
        day: 'none',
        request: () => {
          const { personId: requestedFromId, amount, reason } = get()
          return { requestedFromId, amount: readTypedRupees(amount) ?? 0, reason: reason.trim(), shopId: shopId() }
        },
        ...cashRequestBooking(app),
        onSaved: () => app.get(CashLists).hasAsked(),
      }),
  )
  /** Answers true when the request is there. */
  const send = async (): Promise<boolean> => {
    const end = await entry.save()
    const { refusal } = entry.saving
    // That it was sent elsewhere is said by the button.
    if (end === 'refused' && refusal && refusal.code !== SENT_ELSEWHERE) showCashRequestError(refusal)
    return end === 'saved'
  }
  return { entry, typed, change, field, send }
}

/** What is wrong with a typed amount; "" when it can be asked for. */
export const wrongAmount = (typed: string, missing: string): string =>
  typed.trim() ? (readTypedRupees(typed) ? '' : 'Please enter a valid amount') : missing
