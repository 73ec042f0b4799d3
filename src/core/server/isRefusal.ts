/**
 * Whether the server has clearly said no. A 408 doesn't count: the server has only stopped waiting for the request,
 * which may still arrive.
 */
export const isRefusal = (status = 0): boolean => status >= 400 && status < 500 && status !== 408

/** Whether it is about the entry itself. Else an earlier try of the same may still have arrived. */
export const isRefusalOfEntry = (status = 0): boolean => isRefusal(status) && status !== 401 && status !== 429
