import { asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, type JsonFields } from '#core/json/JsonFields.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { readSignedInUser, type UserModel } from './authRecords.ts'

export interface LoginResponse {
  readonly token: string
  readonly refreshToken: string | undefined
  readonly user: UserModel
}

export function readLoginResponse(answer: JsonFields): LoginResponse {
  // nobody keeps it, but a date that can't be read means that the answer is broken
  answer.dateTime('expires_at')
  const user = readSignedInUser(answer)
  if (!user) throw new Error('The answer names no user')
  return { token: answer.required('text', 'token'), refreshToken: answer.text('refresh_token'), user }
}

export interface FirebaseRegistrationRequest {
  readonly registrationToken: string
  readonly businessName: string
  readonly shops: readonly string[]
  readonly ownerName: string
  readonly email?: string
  readonly address?: string
  readonly state?: string
  readonly city?: string
}

export function firebaseRegistrationJson(request: FirebaseRegistrationRequest) {
  const { email, address, state, city } = request
  const details = Object.entries({ email, address, state, city }).flatMap(([key, value]) => {
    const text = value?.trim()
    return text ? [[key, text]] : []
  })
  return {
    registration_token: request.registrationToken,
    business_name: request.businessName,
    ...(request.shops.length > 0 && { shops: request.shops.map((name) => ({ name: name.trim() })) }),
    owner_name: request.ownerName,
    ...Object.fromEntries(details),
  }
}

interface RegisteredShop {
  readonly id: string
  readonly name: string
}

/** Registered, a field is wrong, the proof of the number is too old, the number is known already, anything else. */
export type FirebaseRegisterKism = 'hoGaya' | 'galatField' | 'tokenPurana' | 'pehleSe' | 'aur'

/** What is wrong with the list of shops: too many, one without a name, too long, twice; too short, not as many as said. */
export type DukaanGalti = 'bahut' | 'khaali' | 'lamba' | 'dohra' | 'chhota' | 'gintiGalat'

export interface ShopListError {
  readonly galti: DukaanGalti
  /** Which of the shops, from 0. */
  readonly index: number | undefined
}

export interface FirebaseRegisterNatija {
  readonly kism: FirebaseRegisterKism
  /** What the server has refused it with. */
  readonly failure?: ApiResponse
  readonly fieldErrors: Readonly<Record<string, string>>
  readonly status: number | undefined
  readonly shops: readonly RegisteredShop[]
  readonly shopListError?: ShopListError
}

/** The shops that a registration has made, each once. Older servers name only one, beside the list or in the user. */
export function parseRegisteredShops(answer: JsonFields): RegisteredShop[] {
  const shops = new Map<string, string>()
  answer.anyList('shops', (shop) => {
    const id = shop.anyText('id')
    if (id && !shops.has(id)) shops.set(id, shop.anyText('name') || id)
  })
  if (!shops.size) {
    const shop = answer.object('shop', (one) => ({ id: one.anyText('id'), name: one.anyText('name') }), 'skip')
    const own = answer.object('user', (u) => ({ id: u.anyText('shop_id'), name: u.anyText('shop_name') }), 'skip')
    const id = shop?.id || own?.id
    if (id) shops.set(id, shop?.name || (shop?.id ? id : own?.name || id))
  }
  return [...shops].map(([id, name]) => ({ id, name }))
}

const GALTI: Readonly<Record<string, DukaanGalti>> = {
  shops_too_many: 'bahut',
  shop_name_required: 'khaali',
  shop_name_too_long: 'lamba',
  shop_name_duplicate: 'dohra',
}

export function parseDukaanGalti({ json }: JsonFields): ShopListError | undefined {
  const codes = [json.code, json.error, json.error_code].map((code) => (typeof code === 'string' ? code.trim() : ''))
  const code = codes.find((one) => Object.hasOwn(GALTI, one))
  if (!code) return undefined
  const inDetails = isJsonObject(json.details) ? json.details.index : undefined
  const whole = [json.index, json.shop_index, inDetails].map((index) => asWhole(asText(index)))
  return { galti: GALTI[code]!, index: whole.find((index) => index !== undefined) }
}
