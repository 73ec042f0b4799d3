/*
 * Opens the calendar sheet and waits for its answer. Both functions use the same sheet, which
 * deals only in ranges; pickDate wraps its day into a range and unwraps the result.
 */
import type { DayRange, IsoDay } from '#core/time/businessDay.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'

interface DayBounds {
  readonly title?: string
  /** The first and the last day that can be chosen. */
  readonly min?: IsoDay | undefined
  readonly max?: IsoDay | undefined
}

export interface DayChoice extends DayBounds {
  readonly initial?: DayRange | undefined
  readonly isRange: boolean
}

/**
 * The import runs inside a function, so loading this module doesn't load the calendar.
 */
const daySheet = defineScreen<DayChoice, DayRange>(() => import('./DaySheet.tsx'), { as: 'sheet' })

/** undefined: closed without a choice. */
export async function pickDate({ initial, ...bounds }: DayBounds & { readonly initial?: IsoDay | undefined }) {
  const chosen = await open(daySheet, {
    ...bounds,
    isRange: false,
    initial: initial && { from: initial, to: initial },
  })
  // Both ends are the same day here, so either would do.
  return chosen?.from
}

export const pickRange = (choice: DayBounds & { readonly initial?: DayRange | undefined }) =>
  open(daySheet, { ...choice, isRange: true })
