/*
 * Makes the name to show: first and last, one if they match or one is blank, else the username.
 */
import type { UserModel } from './authRecords.ts'

export function userDisplayName(user: Pick<UserModel, 'firstName' | 'lastName' | 'username'>): string {
  const [first, last] = [user.firstName.trim(), user.lastName.trim()]
  if (!first && !last) return user.username
  return !last || last.toLowerCase() === first.toLowerCase() ? first : `${first} ${last}`
}
