import type { Booking } from './Booking.ts'
import { isColleagues } from './isColleagues.ts'

/** An entry as the server lists it. */
interface ListedEntry {
  readonly id: string
  /** The user id of whoever made it, and when: where the server tells them. */
  readonly by?: string | undefined
  readonly at?: Date | undefined
}

/**
 * For entries that the server lists. `list`: all that equal the request, whoever made them and however old they are;
 * undefined when it can't be read. What wasn't there before, and is no colleague's, is the entry.
 */
export const knownByList = <E>(
  list: (request: E) => Promise<readonly ListedEntry[] | undefined>,
): Pick<Required<Booking<E>>, 'before' | 'look'> => ({
  before: async (request) => (await list(request))?.map(({ id }) => id),
  look: async (request, { before, since, me }) => {
    const seen = await list(request)
    // Some servers cut off the milliseconds.
    const isNew = ({ id, at }: ListedEntry) =>
      before ? !before.includes(id) : at && at.getTime() + 1000 > since.getTime()
    return seen?.some((one) => !isColleagues(one.by, me) && isNew(one))
  },
})
