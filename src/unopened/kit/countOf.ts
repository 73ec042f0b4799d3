/** "1 row", "3 rows": for screens that speak English alone. */
export const countOf = (count: number, what: string): string => `${count} ${what}${count === 1 ? '' : 's'}`
