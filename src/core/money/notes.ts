/** The notes that a shop counts, largest first. */
export const NOTES = [500, 200, 100, 50, 20, 10] as const

/** The night count also takes old notes and coins. */
export const NIGHT_NOTES = [2000, 500, 200, 100, 50, 20, 10, 5, 2, 1] as const
