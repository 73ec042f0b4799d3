import type { FunctionComponent } from 'react'
import { callsScreen } from '#features/chat/calls/screens.ts'
import { groupScreen, type OpenedGroup } from '#features/chat/chat/screens.ts'
import { cashHandoverScreen } from '#features/money/cash/screens.ts'
import { type ShuruatCardProps, V2ShuruatCard } from '#features/people/first-steps/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

/** The few places that show at the first look at the home: each weighs on it. All others wait in `slots.ts`. */
interface FirstSlots {
  readonly groupScreen: Door<OpenedGroup, void>
  /** A shop's first steps. */
  readonly ShuruatCard: FunctionComponent<ShuruatCardProps>
  /** Its icon stands in the header. */
  readonly callsScreen: Door<object, void>
  /** Behind the strip that tells who waits for cash. */
  readonly cashHandoverScreen: Door<object, void>
}

export const firstSlots: FirstSlots = { groupScreen, callsScreen, ShuruatCard: V2ShuruatCard, cashHandoverScreen }
