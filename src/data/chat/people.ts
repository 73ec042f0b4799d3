import type { JsonFields } from '#core/json/JsonFields.ts'

/** Somebody to talk to. */
export type ChatPerson = Readonly<ReturnType<typeof readChatPerson>>

export const readChatPerson = (person: JsonFields) => ({
  id: person.text('id') ?? '',
  name: (person.text('name') ?? '').trim(),
  role: person.text('role') ?? '',
  phone: person.text('phone') ?? '',
  /** The names of his shops, in one text. */
  shops: person.text('shops') ?? '',
})
