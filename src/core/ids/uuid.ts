const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i
const ID_LIKE = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i

/** A UUID of version 1 to 5: what the server takes as an identifier. */
export const isUuid = (value: unknown): value is string => typeof value === 'string' && UUID.test(value)

export const areUuids = (...values: readonly unknown[]): boolean => values.every(isUuid)

/** Anything in a UUID's form. Links go by this: old records have ids of no version. */
export const idLike = (value: unknown): value is string => typeof value === 'string' && ID_LIKE.test(value)

/** But not the one of zeros, which stands for "none". */
export const isRealUuid = (value: unknown): value is string => idLike(value) && /[1-9a-f]/i.test(value)
