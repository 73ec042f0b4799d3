import { formatClock12h } from '#core/time/clockText.ts'
import { formatDate } from '#core/time/dateText.ts'

/** "5/3 · 4:07 PM" */
export const callTime = (time: Date): string => `${formatDate(time, 'd/M')} · ${formatClock12h(time)}`
