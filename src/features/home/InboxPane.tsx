import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { BubblesIcon } from '#kit/icons.ts'
import { StateView } from '#kit/layout/StateView.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './InboxPane.module.css'
import { slots } from './slots.ts'
import { useHome } from './useHome.ts'

/** The list and the chosen chat side by side. */
export const InboxPane = observer(function InboxPane({ list }: { list: ReactNode }) {
  const { home, inbox } = useHome()
  const { configText } = useApp().get(Bhasha)
  const { selected } = home
  // What the role may no longer see goes from the screen, too.
  const group = inbox.store.visible.find(({ id }) => id === selected?.group.id)
  const { GroupPane } = slots
  return (
    <div className={styles.panes}>
      <div className={styles.list}>{list}</div>
      {selected && group ? (
        <div className={styles.pane} data-testid={`v2-pane-${group.id}`}>
          <GroupPane key={group.id} {...selected} group={group} />
        </div>
      ) : (
        <div className={styles.empty} data-testid="v2-pane-khali">
          <StateView
            look="v2"
            icon={<BubblesIcon width={48} height={48} />}
            title={configText('group.pick_chat')}
            text={configText('group.pick_chat_hint')}
          />
        </div>
      )}
    </div>
  )
})
