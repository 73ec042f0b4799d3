import type { JsonFields } from '#core/json/JsonFields.ts'
import { plainText } from '#core/text/plainText.ts'

/** Somebody inside a record of cash. A name that nobody knows is "". */
export type CashPerson = Readonly<ReturnType<typeof readCashPerson>>

/** Texts only: a number or an object counts as missing. */
export const wordOf = ({ json }: JsonFields, ...keys: string[]): string => {
  for (const key of keys) {
    const value = json[key]
    const word = typeof value === 'string' ? plainText(value).trim() : ''
    if (word) return word
  }
  return ''
}

export const readCashPerson = (person: JsonFields) => ({
  id: wordOf(person, 'id', 'user_id'),
  name: `${wordOf(person, 'first_name')} ${wordOf(person, 'last_name')}`.trim() || wordOf(person, 'name', 'username'),
  role: wordOf(person, 'role'),
})
