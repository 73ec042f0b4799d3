import { createContext } from 'react'

/** What a sheet gives its head: a place above all that scrolls, and the way out. */
export const SheetContext = createContext<{ place: HTMLElement; close: (() => void) | undefined } | null>(null)
