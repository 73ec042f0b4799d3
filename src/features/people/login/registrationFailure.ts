/*
 * Turns the outcome of a registration attempt into the text that the user reads and, for some
 * outcomes, a mark that he has to go back to his number. The status of the answer picks the text.
 * A 400 takes two more steps: failedField finds the name of a field in the answer, and wrongField
 * picks the text for it. A status or field that has no case of its own ends in a general text, so
 * there is always something to show.
 */
import type { FirebaseRegisterNatija } from '#data/people/account/registrationRecords.ts'
import { accountTexts } from '#data/people/account/texts/index.ts'
import { phoneCodeTexts } from '#data/people/phone-code/texts/index.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { loginTexts } from './texts/index.ts'

interface Failure {
  readonly text: string
  /** The number has to be proved anew. */
  readonly back?: boolean
}

/**
 * The order counts: when the server complains about several fields, failedField takes the one that
 * stands first here, not the one that the server lists first.
 */
const FIELDS = [
  'registration_token',
  'owner_name',
  'business_name',
  'shop_name',
  'state',
  'city',
  'address',
  'email',
] as const

/** Why no account was opened, and whether the user has to go back to his number. */
export function registrationFailure(bhasha: Bhasha, result: FirebaseRegisterNatija): Failure {
  const [t, account] = [bhasha.of(loginTexts), bhasha.of(accountTexts)]
  switch (result.status) {
    case undefined:
      return { text: bhasha.of(commonTexts).noInternet }
    // Even a 200 counts as a failure here: the number has an account already. Unlike a 409, which
    // shows the same text, it also sends the user back.
    case 200:
      return { text: t.hasAccountAlready, back: true }
    case 400:
      return wrongField(bhasha, failedField(result))
    case 401:
      return { text: bhasha.of(phoneCodeTexts).numberBlocked }
    case 409:
      return { text: t.hasAccountAlready }
    case 410:
      return { text: t.otpExpired, back: true }
    default:
      return { text: account.accountNotCreated }
  }
}

function wrongField(bhasha: Bhasha, field: string | undefined): Failure {
  const [account, shop] = [bhasha.of(accountTexts), bhasha.of(shopTexts)]
  switch (field) {
    case 'registration_token':
      return { text: bhasha.of(loginTexts).otpExpired, back: true }
    case 'owner_name':
      return { text: account.checkField(account.yourName) }
    case 'business_name':
    case 'shop_name':
      return { text: account.checkField(account.firmName) }
    case 'state':
      return { text: account.checkField(shop.state) }
    case 'city':
    case 'address':
      return { text: account.checkField(shop.city) }
    case 'email':
      return { text: account.emailAsked }
    default:
      return { text: account.detailsMissing }
  }
}

/** The server names a field in its list of errors, or in the middle of a sentence: "RegisterWithFirebaseRequest.City". */
function failedField({ fieldErrors, failure }: FirebaseRegisterNatija): string | undefined {
  // With errors for `email` and `owner_name` this gives `owner_name`. If no name is known, the
  // first one listed is returned as it is, and wrongField answers it with its default.
  const known = FIELDS.find((field) => field in fieldErrors) ?? Object.keys(fieldErrors)[0]
  if (known) return known
  // JSON.stringify gives undefined for a missing body, and exec gives null without a match; the
  // two fallbacks turn both into an empty name, which equals no field.
  const [, named = ''] = /RegisterWithFirebaseRequest\.(\w+)/.exec(JSON.stringify(failure?.body) ?? '') ?? []
  // "ShopName" becomes "shopname", which is `shop_name` without its underscore.
  return FIELDS.find((field) => field.replaceAll('_', '') === named.toLowerCase())
}
