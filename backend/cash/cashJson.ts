/*
 * Shapes a person for answers, leaving out the phone number.
 */
import type { Person } from '../people/People.ts'

export const personJson = ({ id, firstName, lastName, role }: Person) => ({
  id,
  first_name: firstName,
  last_name: lastName,
  role,
})
