import { showSheet } from '#kit/stack/showSheet.ts'
import { type Picked, PickSheet, type PickSheetProps } from './PickSheet.tsx'

/** A list needs more of the screen than other sheets. */
export const pickShape = { maxHeight: 0.9, maxWidth: 560, padding: '0' }

/** Asks for one of many. undefined: closed without a choice, so nothing changes. */
export const pick = <T,>(props: PickSheetProps<T>): Promise<Picked<T> | undefined> =>
  showSheet<Picked<T>>((close) => <PickSheet {...props} onPick={close} />, { ...pickShape, label: props.title })
