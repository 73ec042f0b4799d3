import { textOnly } from '#core/json/convert.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { type ApiResponse, asObject } from '#core/server/ApiResponse.ts'

/** The number of a new member has an account already. */
export class PhoneConflictException extends Error {
  override readonly name = 'PhoneConflictException'
  readonly phone: string
  readonly existingName: string | undefined
  readonly existingRole: string | undefined
  readonly existingTenant: string | undefined

  constructor(phone: string, { data }: ApiResponse) {
    super()
    const { name, role, tenant } = asObject(asObject(data)?.existing_user) ?? {}
    this.phone = phone
    this.existingName = textOnly(name)
    this.existingRole = textOnly(role)
    this.existingTenant = textOnly(tenant)
  }
}

const CONFLICTS = ['phone_already_registered', 'protected_identity_transfer_blocked', 'account_join_required']

/** Whether the server refuses a number because it has an account. It says so in codes, and in different places. */
export function isPhoneConflict({ statusCode, body, errors, data }: ApiResponse): boolean {
  const places = [body, errors?.server_body, data].filter(isJsonObject)
  const code = places.map(({ error_code, code }) => textOnly(error_code) ?? textOnly(code)).find(Boolean)
  return statusCode === 409 && CONFLICTS.includes(code ?? '')
}
