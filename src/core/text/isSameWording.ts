/** Servers tidy up blanks, and an entry that isn't recognised would be written again. */
export const isSameWording = (one: string, other: string): boolean => tidy(one) === tidy(other)

const tidy = (text: string) => text.trim().replace(/\s+/g, ' ')
