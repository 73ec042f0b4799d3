/*
 * Gives the workspaces their icons and names, both by position: 2 is StockIcon and the word for
 * stock. Whoever renumbers workspaces.ts must reorder both lists, as nothing else ties them
 * together.
 */
import { ChartIcon, ChatIcon, ReceiptIcon, StockIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { homeTexts } from './texts/index.ts'
import type { Workspace } from './workspaces.ts'

export const workspaceIcons = [ChatIcon, ChartIcon, StockIcon, ReceiptIcon] as const

/** What each workspace is called, by its number. */
export function useWorkspaceNames(): Readonly<Record<Workspace, string>> {
  const { chat, stock } = useTexts(commonTexts)
  const { today } = useTexts(dateTexts)
  const { accounts } = useTexts(homeTexts)
  return [chat, today, stock, accounts]
}
