import type { SawaalDinPoora } from '#data/desk/day-queries/SawaalDinPoora.ts'
import type { SawaalSeva } from '#data/desk/day-queries/SawaalSeva.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface PraveshProps {
  /** The shops whose questions count. */
  readonly shops: readonly { readonly id: string }[]
  /** The first and the last day, as 2024-05-01. */
  readonly se?: string | undefined
  readonly tak?: string | undefined
  /** Another number makes it ask again. */
  readonly asked?: number
}

/**
 * How many of the desk's questions are open, and the way to them. It takes no room where nothing was asked, or while
 * `day_queries` is off.
 */
export const SawaalPravesh = definePiece<PraveshProps>(() => import(`./SawaalPravesh.tsx`))

export interface SuchiInput {
  /** Its list of days is what is shown. */
  readonly seva: SawaalSeva
}

/** The days about which something was asked. */
export const sawaalSuchiScreen = defineScreen<SuchiInput>(() => import(`./SawaalSuchiScreen.tsx`))

export interface DinInput {
  readonly seva: SawaalSeva
  readonly shopId: string
  readonly date: string
  readonly shopName: string
}

/** The questions about one day of a shop, with all that can be done about them. */
export const sawaalDinScreen = defineScreen<DinInput>(() => import(`./SawaalDinScreen.tsx`))

export interface JawabInput {
  readonly seva: SawaalSeva
  readonly day: SawaalDinPoora
  /** Of the questions to go through, in this order. */
  readonly keys: readonly string[]
  readonly start?: number
}

/** Answers questions on the photo of the page. Gives back the day as it stands when he leaves. */
export const sawaalJawabScreen = defineScreen<JawabInput, SawaalDinPoora>(() => import(`./SawaalJawabScreen.tsx`))

export interface BandInput {
  readonly seva: SawaalSeva
  readonly day: SawaalDinPoora
}

/** Closes an open day, reopens a closed one. Gives back the day once that is done. */
export const sawaalBandScreen = defineScreen<BandInput, SawaalDinPoora>(() => import(`./SawaalBandScreen.tsx`))
