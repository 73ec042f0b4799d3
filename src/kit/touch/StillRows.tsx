import { createContext, type ReactNode, useContext } from 'react'
import { useStill } from './useStill.ts'

const Stillness = createContext(true)

interface Props {
  /** Of what stands in them, in their order. A row whose buttons come to say something else has another one. */
  ids: readonly string[]
  children: ReactNode
}

/** Rows that are decided with one tap: a second one mustn't decide the row that comes to stand under the finger. */
export const StillRows = ({ ids, children }: Props) => <Stillness value={useStill(ids)}>{children}</Stillness>

/** Whether the row's buttons may be tapped. Outside of `StillRows` they always may. */
export const useIsStill = (): boolean => useContext(Stillness)
