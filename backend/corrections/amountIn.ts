import type { Message } from '../chat/Group.ts'

/** What somebody has answered to the desk, in rupees; NaN when it is no amount. */
export const amountIn = ({ body }: Message): number => Number(body.replace(/[\s,₹]/g, ''))
