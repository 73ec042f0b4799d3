import type { ScrollHead } from '#kit/layout/HeadedScroll.tsx'
import { HomeHeaderActions } from './HomeHeaderActions.tsx'
import { V2ShopScopeButton } from './V2ShopScopeButton.tsx'
import { useWideLayout } from './wideLayout.ts'
import { useWorkspaceNames } from './workspaceLook.ts'
import type { Workspace } from './workspaces.ts'

/** What stands above a workspace and scrolls with it. On a wide screen it stands above the whole home. */
export function useWorkspaceHead(workspace: Workspace): ScrollHead | false {
  const isWide = useWideLayout()
  const title = useWorkspaceNames()[workspace]
  return !isWide && { title, scope: <V2ShopScopeButton />, actions: <HomeHeaderActions /> }
}
