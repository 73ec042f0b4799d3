/*
 * Draws the pane for the selected group, or a hint to pick a chat while either the selection or
 * its inbox entry is missing.
 */
import { observer } from 'mobx-react-lite'
import { BubblesIcon } from '#kit/icons.ts'
import { StateView } from '#kit/layout/StateView.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './InboxPane.module.css'
import { slots } from './slots.ts'
import { useHome } from './useHome.ts'

/** The chat beside the list, or what to do there. */
export default observer(function ChosenChat() {
  const { home, inbox } = useHome()
  const { configText } = useApp().get(Bhasha)
  const { selected } = home
  const group = inbox.chosen
  const { GroupPane } = slots
  // The key is the selection counter, so another group or a given record mounts the pane afresh.
  // Reopening the same group without a record keeps it mounted and only changes `visit`.
  return selected && group ? (
    <div className={shared.rest} data-testid={`v2-pane-${group.id}`}>
      <GroupPane key={home.selections} {...selected} group={group} visit={selected} />
    </div>
  ) : (
    <div className={styles.empty} data-testid="v2-pane-khali">
      <StateView
        look="v2"
        icon={<BubblesIcon width={48} />}
        title={configText('group.pick_chat')}
        text={configText('group.pick_chat_hint')}
      />
    </div>
  )
})
