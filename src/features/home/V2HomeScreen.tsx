import { observer } from 'mobx-react-lite'
import { UpdateBanner } from '#features/update/screens.ts'
import { InboxHeader } from '#kit/layout/TopBar.tsx'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { useKeyboardUp } from '#kit/touch/useKeyboardUp.ts'
import { HomeHeaderActions } from './HomeHeaderActions.tsx'
import { Inbox } from './Inbox.tsx'
import { NavPill } from './NavPill.tsx'
import { useHome } from './useHome.ts'
import styles from './V2HomeScreen.module.css'
import { V2ShopScopeButton } from './V2ShopScopeButton.tsx'
import { V2WorkspaceLayout } from './V2WorkspaceLayout.tsx'
import { useWideLayout } from './wideLayout.ts'
import { useWorkspaceNames } from './workspaceLook.ts'
import { INBOX } from './workspaces.ts'

// What the first look at the chats does without.
const WorkspaceBody = definePiece(() => import(`./WorkspaceBody.tsx`))

/** The chats, and beside them the workspaces that a role has. */
export const V2HomeScreen = observer(function V2HomeScreen() {
  const { home } = useHome()
  const names = useWorkspaceNames()
  const isWide = useWideLayout()
  const isKeyboardUp = useKeyboardUp()
  const isInbox = home.workspace === INBOX
  return (
    <div className={styles.home} data-look="v2" data-inbox={isInbox || undefined}>
      {(isWide || !isInbox) && (
        <InboxHeader title={names[home.workspace]} scope={<V2ShopScopeButton />} actions={<HomeHeaderActions />} />
      )}
      {!isInbox && <UpdateBanner />}
      <V2WorkspaceLayout>{isInbox ? <Inbox /> : <WorkspaceBody />}</V2WorkspaceLayout>
      {!isWide && home.workspaces.length > 1 && !isKeyboardUp && <NavPill />}
    </div>
  )
})
