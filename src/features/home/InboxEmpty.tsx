/*
 * Says in one view why the list of chats has no rows, and stands where SortedList would have drawn
 * them. The checks run from the top and the first that holds wins, so their order is part of the
 * meaning.
 */
import { observer } from 'mobx-react-lite'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { DoubleTickIcon, NothingFoundIcon, OfflineIcon } from '#kit/icons.ts'
import { StateView, type StateViewProps } from '#kit/layout/StateView.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './InboxEmpty.module.css'
import { NoShops } from './NoShops.tsx'
import { homeTexts } from './texts/index.ts'
import { useHome } from './useHome.ts'

/** In place of the list, the first reason that holds. */
export default observer(function InboxEmpty() {
  const { home, inbox } = useHome()
  const _chat = useTexts(chatTexts)
  const t = useTexts(homeTexts)
  const { groups, hasFailed } = inbox.store.groups
  // Before the search: with no groups loaded, a name that isn't found proves nothing.
  if (groups.length === 0 && hasFailed) {
    return <OfflineIcon className={styles.offline} />
  }
  // Spaces alone don't count as a search.
  if (home.search.trim()) {
    return <Nothing icon={<NothingFoundIcon />} title={t.noConversations} text={t.tryDifferentName} />
  }
  if (home.unreadOnly) return <Nothing icon={<DoubleTickIcon />} title={t.allCaughtUp} text={t.noUnread} />
  if (inbox.entries.length === 0) return <NoShops />
  // The list judges emptiness by deferred rows, so this can show briefly after a search is
  // cleared.
  return <p className={styles.waiting}>{t.noChats}</p>
})

/** The way back to the whole list. */
function Nothing(props: Pick<StateViewProps, 'icon' | 'title' | 'text'>) {
  const { home } = useHome()
  const t = useTexts(homeTexts)
  // The icon gets its own span below, so it must not be spread with the title and text.
  const { icon, ...words } = props
  return (
    <div className={styles.nothing}>
      <StateView
        {...words}
        look="v2"
        icon={<span className={styles.icon}>{icon}</span>}
        action2={{ label: t.showAll, onTap: home.showAll, testId: 'inbox-show-all' }}
      />
    </div>
  )
}
