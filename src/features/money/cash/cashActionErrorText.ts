/*
 * Turns a refused cash request or answer into one sentence for the user. The checks run from the
 * most specific to the general text at the end, and the first that fits wins.
 */
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { heardIn } from '#data/money/cash/cashRefusal.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { handoverTexts } from './texts/index.ts'

/** Why cash wasn't asked for (`asking`) or handed over. */
export function cashActionErrorText(bhasha: Pick<Bhasha, 'of'>, refusal: ApiResponse, asking = false): string {
  const { statusCode, mayHaveArrived } = refusal
  const t = bhasha.of(cashTexts)
  const { isCode, said, says, lacksCash } = heardIn(refusal)

  // With a 404 those words must be an entry of their own in said; a longer sentence that contains
  // them doesn't count.
  if (isCode('cash_person_not_found') || (statusCode === 404 && said.includes('user not found'))) {
    return bhasha.of(handoverTexts).personGone
  }
  const isShopMissing = statusCode === 400 && (says('cash_shop_required') || says('shop', 'required'))
  if (isCode('cash_shop_required') || isShopMissing) return t.selectShopFirst
  if (asking && statusCode === 403) return t.notYourShop
  // Stands before the check for 'already', so that "Already expired" is told as time being up and
  // not as settled.
  if (says('expired')) return t.timeIsUp
  if (lacksCash) {
    return asking ? t.theyLackCash : t.notThatMuchCash
  }
  if (says('not pending') || says('already')) return t.alreadySettled
  const { notSaved, notSavedNoNetwork } = bhasha.of(formTexts)
  return mayHaveArrived ? notSaved : notSavedNoNetwork
}

/** Whether the colleague who was asked has left the firm. */
export const isPersonGone = ({ code, body }: ApiResponse): boolean =>
  code === 'cash_person_not_found' || body?.code === 'cash_person_not_found'
