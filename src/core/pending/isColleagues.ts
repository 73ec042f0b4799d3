/** An entry without an author isn't taken for a colleague's: it may be the user's own. */
export const isColleagues = (by: string | undefined, me: string | undefined): boolean => Boolean(by) && by !== me
