import { idLike } from './uuid.ts'

/** Anything in a UUID's form, but not the one of zeros, which stands for "none". */
export const isRealUuid = (value: unknown): value is string => idLike(value) && /[1-9a-f]/i.test(value)
