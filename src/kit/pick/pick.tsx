import { showSheet } from '#kit/stack/showSheet.ts'
import { type Picked, PickSheet, type PickSheetProps } from './PickSheet.tsx'

/** Asks for one of many. undefined: closed without a choice, so nothing changes. */
export const pick = <T,>(props: PickSheetProps<T>): Promise<Picked<T> | undefined> =>
  showSheet<Picked<T>>((close) => <PickSheet {...props} onPick={close} />, { padding: '0', label: props.title })
