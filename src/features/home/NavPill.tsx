/*
 * Draws one button for each workspace of the home and marks the current one as pressed. A tap
 * calls `home.show`, and as an observer the bar draws itself anew when `home.workspace` changes.
 */
import { observer } from 'mobx-react-lite'
import { Tap } from '#kit/controls/Tap.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './NavPill.module.css'
import { homeTexts } from './texts/index.ts'
import { useHome } from './useHome.ts'
import { useWorkspaceNames, workspaceIcons } from './workspaceLook.ts'

/** From one workspace to another, at the thumb. */
export const NavPill = observer(function NavPill() {
  // Whether the bar is there at all is decided in V2HomeScreen: a narrow screen, more than one
  // workspace and no keyboard.
  const { home } = useHome()
  const names = useWorkspaceNames()
  const t = useTexts(homeTexts)
  return (
    <nav className={styles.place} aria-label={t.workspaces}>
      <div className={styles.pill} data-testid="v2-nav-pill">
        {home.workspaces.map((workspace) => {
          // The capital letter is needed: JSX takes a lower-case tag for an HTML element.
          const Icon = workspaceIcons[workspace]
          return (
            <Tap
              key={workspace}
              className={styles.item}
              aria-pressed={workspace === home.workspace}
              testId={`v2-tab-${workspace}`}
              onTap={() => home.show(workspace)}
            >
              <Icon width={22} />
              <span>{names[workspace]}</span>
            </Tap>
          )
        })}
      </div>
    </nav>
  )
})
