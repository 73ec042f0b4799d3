import { isJsonObject } from '#core/json/JsonFields.ts'
import type { Answered, Unanswered } from '#core/server/ServerRequest.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { billReadingTexts } from './texts/index.ts'

type Texts = TextsOf<typeof billReadingTexts>

const PAGE_INSTEAD = new Map([
  [401, 'logInAgain'],
  [403, 'notAllowed'],
  [404, 'notOffered'],
  [500, 'serverError'],
  [502, 'unavailable'],
  [503, 'maintenance'],
  [504, 'tookTooLong'],
] as const)

/** What a refused call about a purchase tells the user. */
export function purchaseErrorText(
  t: Texts,
  { status, json, text }: Pick<Answered, 'status' | 'json' | 'text'>,
): string {
  if (/^\s*<|<!DOCTYPE|<html/.test(text)) {
    const name = PAGE_INSTEAD.get(status as 401)
    return name ? t[name] : t.serverErrorOf(status)
  }
  const said = isJsonObject(json) ? (json.error ?? json.message ?? t.notProcessed) : undefined
  return typeof said === 'string' ? said : t.serverError
}

/** Why no answer came. `about` says what was asked for; who isn't signed in needs no word of that. */
export function unansweredText(t: Texts, { reason, detail }: Unanswered, about: (why: string) => string): string {
  if (reason === 'signedOut' || reason === 'noTenant') return detail
  return about(reason === 'offline' || reason === 'timeout' ? t[reason] : detail)
}
