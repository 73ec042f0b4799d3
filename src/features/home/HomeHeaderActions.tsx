/*
 * Draws the buttons at the end of the home's header from the workspace and user name in the home
 * state. Being an observer, it redraws when either changes. Calls open a screen directly, while a
 * new chat and the settings go through the home's actions, which may first have to load their
 * code. Every tap is wrapped in `onHome`.
 */
import { observer } from 'mobx-react-lite'
import { initialsOf } from '#kit/avatar/initialsOf.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddIcon, CallIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { firstSlots } from './firstSlots.ts'
import styles from './HomeHeaderActions.module.css'
import { onHome } from './onHome.ts'
import { homeTexts } from './texts/index.ts'
import { useHome } from './useHome.ts'
import { INBOX } from './workspaces.ts'

/** At the end of the header: a call, a new chat, and the user's own settings. */
export const HomeHeaderActions = observer(function HomeHeaderActions() {
  const { home, actions } = useHome()
  const { calls, newChat } = useTexts(homeTexts)
  const { openSettings, you } = useTexts(commonTexts)
  // The name is empty until a user is known; the word for "you" then stands in the circle and in
  // the spoken label.
  const initials = initialsOf(home.userName, { keepCase: true }) || you
  // Calls and new chat appear only in the inbox workspace; the settings button stays in all of
  // them.
  return (
    <div className={styles.actions}>
      {home.workspace === INBOX && (
        <>
          <Tap
            className={styles.action}
            aria-label={calls}
            title={calls}
            testId="v2-calls"
            onTap={onHome(() => open(firstSlots.callsScreen))}
          >
            <CallIcon width={22} />
          </Tap>
          <Tap
            className={styles.action}
            aria-label={newChat}
            title={newChat}
            testId="v2-new-chat"
            onTap={onHome(actions.newChat)}
          >
            <span className={styles.plus}>
              <AddIcon width={22} />
            </span>
          </Tap>
        </>
      )}
      <Tap
        className={styles.action}
        // Who speaks to the phone says what stands there.
        aria-label={`${initials}, ${openSettings}`}
        testId="v2-setting-kholo"
        onTap={onHome(actions.openSettings)}
      >
        <span className={styles.me}>{initials}</span>
      </Tap>
    </div>
  )
})
