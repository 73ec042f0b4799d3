/*
 * Shares a ShellState with the components below its provider; null stands for no provider.
 */
import { createContext, useContext } from 'react'
import { given } from '#l10n/useApp.ts'
import type { ShellState } from './ShellState.ts'

export const HomeContext = createContext<ShellState | null>(null)

export const useHome = (): ShellState => given(useContext(HomeContext))
