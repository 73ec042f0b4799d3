import { runsTheShop } from '#core/access/permissions.ts'
import { refuse } from '../answers.ts'
import type { Person } from './People.ts'

/** The same person, if he runs the shop; else 403. */
export function manager(me: Person): Person {
  if (!runsTheShop(me.role)) refuse(403, { code: 'not_allowed', error: 'Only those who run the shop may do this' })
  return me
}
