import type { JsonFields } from '#core/json/JsonFields.ts'

/** Whether a number or an address can be given to a new member. */
export type ValidationResponse = Readonly<ReturnType<typeof readValidation>>

export const readValidation = (answer: JsonFields) => ({
  available: answer.flag('available') ?? false,
  message: answer.text('message') ?? '',
  /** Its holder has to prove the number first. */
  needsTransfer: answer.flag('needs_transfer') ?? false,
  existingName: answer.text('existing_name'),
  existingRole: answer.text('existing_role'),
  existingTenant: answer.text('existing_tenant'),
})
