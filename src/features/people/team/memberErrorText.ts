/*
 * Turns a failed change to a team member into one sentence for the user. The checks run from the
 * surest sign to the vaguest: conflict code, status, listed field errors, then the wording of the
 * message. The first that fits wins, so their order is part of the result.
 */
import type { ApiException } from '#core/server/ApiException.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { isPhoneConflict } from '#data/people/team/PhoneConflictException.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'

/**
 * The order decides which error is told when several came: with both `role` and `phone` listed,
 * the phone is named.
 */
const FIELDS = ['first_name', 'last_name', 'name', 'phone', 'username', 'role', 'shop_id', 'shop_ids'] as const
type Field = (typeof FIELDS)[number]

/** What was to be done to a member: each has its own words when it fails. */
export type MemberStep = 'Added' | 'Saved' | 'Activated' | 'Deactivated' | 'Removed'

/** Why the server didn't do it. */
export function memberErrorText(bhasha: Bhasha, failure: ApiException | undefined, step: MemberStep = 'Added'): string {
  const t = bhasha.of(teamTexts)
  // The step is part of the text's key: 'Saved' reads `notSavedNow` and `notSavedBecause`. A new
  // step needs both texts.
  const notNow = t[`not${step}Now`]
  const because = t[`not${step}Because`]
  if (!failure) return notNow
  const { statusCode: status, code, errors = {} } = failure
  if (isPhoneConflict(status, code)) return t.numberInUse
  if (status === 403) return step === 'Added' ? t.cannotAddStaff : t.changeNotAllowed
  if (status === undefined) return bhasha.of(commonTexts).noInternet
  // Stands before the field checks, so a 503 whose message mentions a phone isn't blamed on what
  // the user typed.
  if (status >= 500) return notNow

  const fieldText = (field: Field, said: string) => {
    const label = labelOf(bhasha, field)
    return said.toLowerCase().includes('required') ? t.fieldNeeded(label) : t.fieldLooksWrong(label)
  }
  const wrong = FIELDS.find((field) => field in errors)
  if (wrong) return fieldText(wrong, errors[wrong]!)
  const [other] = Object.entries(errors)
  if (other) return because(other.join(': '))

  const said = failure.message.trim()
  const named = firstNamed(said)
  if (named) return fieldText(named, said)
  // A bare status message tells the user nothing, so it gives way to the general sentence.
  return said && !said.startsWith('Request failed with status') ? because(said) : notNow
}

/** The field that a sentence of the server names first, as a whole word. */
function firstNamed(said: string): Field | undefined {
  // An underscore counts as part of a word: in 'a phone_x and role, phone required' the role is
  // found at 14 and the phone at 20, so the role wins. Fields not found give -1 and are dropped.
  const places = FIELDS.map((field) => ({ field, at: said.search(new RegExp(`\\b${field}\\b`)) }))
  return places.filter(({ at }) => at >= 0).sort((a, b) => a.at - b.at)[0]?.field
}

function labelOf(bhasha: Bhasha, field: Field): string {
  const shop = bhasha.of(shopTexts)
  switch (field) {
    case 'phone':
    case 'username':
      return shop.phoneNumber
    case 'role':
      return bhasha.of(teamTexts).role
    case 'shop_id':
      return shop.whichShop
    case 'shop_ids':
      return shop.whichShops
    default:
      return shop.name
  }
}
