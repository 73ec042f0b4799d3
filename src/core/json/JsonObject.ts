export type JsonObject = Readonly<Record<string, unknown>>

/** By itself: the login needs no more of what reads the server's answers. */
export const isJsonObject = (value: unknown): value is JsonObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
