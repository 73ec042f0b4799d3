/** The number of a new member has an account already. */
export class PhoneConflictException extends Error {
  override readonly name = 'PhoneConflictException'
  readonly phone: string
  readonly existingName?: string
  readonly existingRole?: string
  readonly existingTenant?: string

  constructor(
    message: string,
    phone: string,
    existing: { name?: string | undefined; role?: string | undefined; tenant?: string | undefined } = {},
  ) {
    super(message)
    this.phone = phone
    this.existingName = existing.name
    this.existingRole = existing.role
    this.existingTenant = existing.tenant
  }
}

const CONFLICTS = ['phone_already_registered', 'protected_identity_transfer_blocked', 'account_join_required']

/** Whether the server refuses a number because it has an account. */
export const isPhoneConflict = (status: number | undefined, code: string | undefined): boolean =>
  status === 409 && CONFLICTS.includes(code ?? '')
