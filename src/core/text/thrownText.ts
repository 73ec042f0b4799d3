/** Whatever was thrown, in its own words. */
export const thrownText = (error: unknown): string => (error instanceof Error ? error.message : String(error))
