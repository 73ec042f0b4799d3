import { useState } from 'react'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import type { NewCashRequest } from '#data/money/cash/CashClient.ts'
import { cashRequestSave } from '#data/money/cash/cashRequestSave.ts'
import { useWhileOpen } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { CashLists } from './CashLists.ts'
import { showCashRequestError } from './showCashRequestError.tsx'

/** One request from a form. It says by itself why the server has refused it. `show`: what was on its way when the app ended. */
export function useCashRequest(show: (sent: NewCashRequest) => void) {
  const app = useApp()
  const [sure] = useState(() => cashRequestSave(app))
  const { saving } = sure
  useWhileOpen(() => {
    void sure.bringBack().then((sent) => sent && show(sent))
  })
  /** Answers true when the request is there. */
  const send = async (request: NewCashRequest): Promise<boolean> => {
    const end = await app.get(CashLists).askForCash(sure, request)
    const { refusal } = saving
    // That it was sent elsewhere is said by the button.
    if (end === 'refused' && refusal && refusal.code !== SENT_ELSEWHERE) showCashRequestError(refusal)
    return end === 'saved'
  }
  return { saving, send }
}

/** What is wrong with a typed amount; "" when it can be asked for. */
export const wrongAmount = (typed: string, missing: string): string =>
  typed.trim() ? (readTypedRupees(typed) ? '' : 'Please enter a valid amount') : missing
