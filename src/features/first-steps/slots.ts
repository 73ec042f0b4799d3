import { bankScreen } from '#features/banks/screens.ts'
import { teamScreen } from '#features/team/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

/** Where a step is done, from the `screens.ts` of other work. Without its screen a step only shows how it stands. */
interface StepSlots {
  readonly teamScreen: Door<object, void>
  readonly bankScreen: Door<object, void>
}

export const slots: StepSlots = { teamScreen, bankScreen }
