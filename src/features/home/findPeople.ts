import { isFound } from '#core/text/isFound.ts'
import type { ChatPerson } from '#data/chat/chat/people.ts'

/** Who gets a whole number right knows the person; parts of numbers are only for those who run the shop. */
export function isPersonFound({ name, shops, phone }: ChatPerson, search: string, runsTheShop: boolean): boolean {
  if (isFound(search, name, shops)) return true
  const digits = search.replace(/\D/g, '')
  const own = phone.replace(/\D/g, '')
  if (digits.length < 3 || /[^\d\s+()-]/.test(search) || !own) return false
  return runsTheShop ? own.includes(digits) : digits.length >= 10 && own.endsWith(digits.slice(-10))
}
