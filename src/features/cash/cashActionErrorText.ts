import { type ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { cashTexts } from '#data/cash/texts/index.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { handoverTexts } from './texts/index.ts'

/**
 * Why cash wasn't asked for (`asking`) or handed over. The server says it in codes or in words, and a conflict, a refusal
 * and an ended session each keep them elsewhere.
 */
export function cashActionErrorText(bhasha: Pick<Bhasha, 'of'>, refusal: ApiResponse, asking = false): string {
  const { statusCode, data, body, errors, mayHaveArrived } = refusal
  const t = bhasha.of(cashTexts)
  const bodies = [data, body, errors?.server_body].map(asObject).filter((one) => one !== undefined)
  const parts = bodies.flatMap((one) => [one, asObject(one.error) ?? {}])
  const isCode = (code: string) => refusal.code === code || parts.some((part) => part.code === code)
  const said = [refusal.message, errors?.raw_error, ...parts.flatMap(({ error, message }) => [error, message])]
    .filter((text) => typeof text === 'string')
    .map((text) => text.trim().toLowerCase())
  const says = (...words: string[]) => said.some((text) => words.every((word) => text.includes(word)))

  if (isCode('cash_person_not_found') || (statusCode === 404 && said.includes('user not found'))) {
    return bhasha.of(handoverTexts).personGone
  }
  const isShopMissing = statusCode === 400 && (says('cash_shop_required') || says('shop', 'required'))
  if (isCode('cash_shop_required') || isShopMissing) return t.selectShopFirst
  if (asking && statusCode === 403) return t.notYourShop
  if (says('expired')) return t.timeIsUp
  if (isCode('cash_insufficient') || says('insufficient') || says('balance')) {
    return asking ? t.theyLackCash : t.notThatMuchCash
  }
  if (says('not pending') || says('already')) return t.alreadySettled
  const { notSaved, notSavedNoNetwork } = bhasha.of(formTexts)
  return mayHaveArrived ? notSaved : notSavedNoNetwork
}

/** Whoever was asked is in the firm no more. */
export const isPersonGone = ({ code, body }: ApiResponse): boolean =>
  code === 'cash_person_not_found' || body?.code === 'cash_person_not_found'
