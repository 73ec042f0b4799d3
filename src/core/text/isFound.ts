/** Whether a search finds what these texts say, in small or in capital letters. Without words it finds everything. */
export const isFound = (search: string, ...texts: readonly (string | undefined)[]): boolean =>
  texts.filter(Boolean).join(' ').toLowerCase().includes(search.trim().toLowerCase())
