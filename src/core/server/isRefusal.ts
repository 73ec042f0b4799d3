/**
 * The server has clearly said no to what was sent. After a 408 it has only waited in vain, and what it didn't see yet may
 * still arrive.
 */
export const isRefusal = (status = 0): boolean => status >= 400 && status < 500 && status !== 408
