import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { errorOrMessage } from '#core/server/errorWords.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { isPhoneConflict } from '#data/people/team/PhoneConflictException.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'

const FIELDS = ['first_name', 'last_name', 'name', 'phone', 'username', 'role', 'shop_id', 'shop_ids'] as const
type Field = (typeof FIELDS)[number]

/** What the server's database says when somebody exists already, and the text for it. */
const KNOWN_WORDS = [
  [/uq_users_phone|phone.*duplicate|duplicate.*phone/is, 'phoneTaken'],
  [/users_username_key|username.*duplicate|duplicate.*username/is, 'usernameTaken'],
  [/duplicate key|constraint/i, 'detailsTaken'],
  [/shop.*not found|not found.*shop/is, 'shopGone'],
] as const

/** What was to be done to a member: each has its own words when it fails. */
export type MemberStep = 'Added' | 'Saved' | 'Activated' | 'Deactivated' | 'Removed'

/** Why the server didn't do it. */
export function memberErrorText(bhasha: Bhasha, refusal: ApiResponse | undefined, step: MemberStep = 'Added'): string {
  const t = bhasha.of(teamTexts)
  const notNow = t[`not${step}Now`]
  if (!refusal) return notNow
  const { statusCode, said, errors = {} } = refusal
  if (isPhoneConflict(refusal)) return t.numberInUse
  if (statusCode === 403) return step === 'Added' ? t.cannotAddStaff : t.changeNotAllowed
  if (statusCode === undefined) return bhasha.of(commonTexts).noInternet
  if (statusCode >= 500) return notNow
  const wrong = wrongWithMember(bhasha, refusal)
  if (wrong) return wrong
  const [other] = errors.dio_type ? [] : Object.entries(errors)
  const reason = other?.join(': ') ?? said
  return reason ? t[`not${step}Because`](reason) : failureText(bhasha, refusal, notNow)
}

/** What the server finds wrong with a member; undefined when it doesn't say. */
export function wrongWithMember(bhasha: Bhasha, refusal: ApiResponse): string | undefined {
  const { statusCode, body = {}, errors = {} } = refusal
  // Who may not, or not so often, would change a role that is right.
  if (statusCode === 403 || statusCode === 429) return undefined
  const t = bhasha.of(teamTexts)
  const said = errorOrMessage(body) ?? ''
  const [, known] = KNOWN_WORDS.find(([words]) => words.test(said)) ?? []
  if (known) return t[known]
  const field = FIELDS.find((one) => one in errors) ?? firstNamed(said)
  if (!field) return undefined
  const isMissing = /required/i.test(`${errors[field] ?? said}`)
  return (isMissing ? t.fieldNeeded : t.fieldLooksWrong)(labelOf(bhasha, field))
}

/** The field that a sentence of the server names first, as a whole word. */
function firstNamed(said: string): Field | undefined {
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
