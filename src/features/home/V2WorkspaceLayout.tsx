/*
 * Puts the body of a workspace on the screen and, where there is room, a rail for changing between
 * workspaces. The rail reads and changes the same `home.workspace` as NavPill, which V2HomeScreen
 * draws only on a narrow screen, so the two do not stand side by side.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { homeTexts } from './texts/index.ts'
import { useHome } from './useHome.ts'
import styles from './V2WorkspaceLayout.module.css'
import { useWideLayout } from './wideLayout.ts'
import { useWorkspaceNames, workspaceIcons } from './workspaceLook.ts'

/** A workspace's body; on a wide screen beside the list of all workspaces. */
export const V2WorkspaceLayout = ({ children }: { children: ReactNode }) => (
  <div className={styles.layout}>
    {useWideLayout() && <Rail />}
    <div className={styles.body}>{children}</div>
  </div>
)

/**
 * An observer of its own, so a change of workspace redraws the rail even if the layout around it
 * is not drawn anew.
 */
const Rail = observer(function Rail() {
  const { home } = useHome()
  const names = useWorkspaceNames()
  const t = useTexts(homeTexts)
  // With one workspace there is nothing to choose. This stands after the hooks, which React needs
  // in the same order at each drawing.
  if (home.workspaces.length < 2) return null
  return (
    <nav className={styles.rail} aria-label={t.workspaces}>
      {home.workspaces.map((workspace) => {
        const Icon = workspaceIcons[workspace]
        return (
          <Tap
            key={workspace}
            className={styles.tile}
            aria-pressed={workspace === home.workspace}
            testId={`workspace-tab-${workspace}`}
            onTap={() => home.show(workspace)}
          >
            <Icon width={24} />
            {names[workspace]}
          </Tap>
        )
      })}
    </nav>
  )
})
