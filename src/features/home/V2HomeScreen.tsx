import { observer } from 'mobx-react-lite'
import { UpdateBanner } from '#features/update/screens.ts'
import { HeadedScroll } from '#kit/layout/HeadedScroll.tsx'
import { InboxHeader } from '#kit/layout/TopBar.tsx'
import { defineBody } from '#kit/stack/definePiece.tsx'
import { useKeyboardUp } from '#kit/touch/useKeyboardUp.ts'
import { HomeHeaderActions } from './HomeHeaderActions.tsx'
import { Inbox } from './Inbox.tsx'
import { NavPill } from './NavPill.tsx'
import { useHome } from './useHome.ts'
import { useWorkspaceHead } from './useWorkspaceHead.tsx'
import styles from './V2HomeScreen.module.css'
import { V2ShopScopeButton } from './V2ShopScopeButton.tsx'
import { V2WorkspaceLayout } from './V2WorkspaceLayout.tsx'
import { useWideLayout } from './wideLayout.ts'
import { useWorkspaceNames } from './workspaceLook.ts'
import { INBOX } from './workspaces.ts'

// What the first look at the chats does without.
export const WorkspaceBody = defineBody(() => import(`./WorkspaceBody.tsx`))

/** The chats, and beside them the workspaces that a role has. */
export const V2HomeScreen = observer(function V2HomeScreen() {
  const { home } = useHome()
  const names = useWorkspaceNames()
  const isWide = useWideLayout()
  const isKeyboardUp = useKeyboardUp()
  const isInbox = home.workspace === INBOX
  return (
    <div className={styles.home} data-look="v2" data-inbox={isInbox || undefined}>
      {isWide && (
        <InboxHeader title={names[home.workspace]} scope={<V2ShopScopeButton />} actions={<HomeHeaderActions />} />
      )}
      <V2WorkspaceLayout>{isInbox ? <Inbox /> : <OtherWorkspace key={home.workspace} />}</V2WorkspaceLayout>
      {!isWide && home.workspaces.length > 1 && !isKeyboardUp && <NavPill />}
    </div>
  )
})

/** A body gets its title, its place to scroll and the pull from here, and says by `useRefresh` what it loads anew. */
const OtherWorkspace = observer(function OtherWorkspace() {
  const { home, renewShops } = useHome()
  return (
    <HeadedScroll head={useWorkspaceHead(home.workspace)} testId="v2-workspace" onRefresh={async () => renewShops()}>
      <div className={styles.body}>
        <UpdateBanner />
        <WorkspaceBody />
      </div>
    </HeadedScroll>
  )
})
