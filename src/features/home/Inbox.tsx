import { observer } from 'mobx-react-lite'
import { useDeferredValue, useRef } from 'react'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { InboxPane } from './InboxPane.tsx'
import { InboxConversationRow, InboxSection } from './InboxRows.tsx'
import { InboxScrollView } from './InboxScrollView.tsx'
import type { InboxRow } from './InboxState.ts'
import { InboxTop } from './InboxTop.tsx'
import { onHome } from './onHome.ts'
import { homeTexts } from './texts/index.ts'
import { useHome } from './useHome.ts'
import { useWorkspaceHead } from './useWorkspaceHead.tsx'
import { useWideLayout } from './wideLayout.ts'
import { INBOX } from './workspaces.ts'

const InboxEmpty = definePiece(() => import(`./InboxEmpty.tsx`))

/** The list of chats, and on a wide screen the chosen one beside it. */
export const Inbox = observer(function Inbox() {
  const isWide = useWideLayout()
  // What lies over the home may belong to the chosen chat: turning a tablet must not end that below it, nor
  // before it has heard what was answered there.
  const hasPane = useRef(isWide)
  hasPane.current = isWide || (hasPane.current && pageStack.entries.length > 0)
  const { reload, comeBack, inbox } = useHome()
  const head = useWorkspaceHead(INBOX)
  const list = (
    <InboxScrollView kept={inbox.place} head={head} top={<InboxTop />} onRefresh={reload} onReturn={comeBack}>
      <InboxList />
    </InboxScrollView>
  )
  return hasPane.current ? <InboxPane list={list} isNarrow={!isWide} /> : list
})

const InboxList = observer(function InboxList() {
  const { home } = useHome()
  // Later ones, after a failure, don't take the list away.
  const isSorted = useRef(false)
  if (home.shopsAreComing && !isSorted.current) return <Waiting />
  isSorted.current = true
  return <SortedList />
})

const SortedList = observer(function SortedList() {
  const { inbox } = useHome()
  const t = useTexts(homeTexts)
  const { store } = inbox
  // The letter that was typed into the search shows first.
  const shopRows = useDeferredValue(inbox.shopRows)
  const groupRows = useDeferredValue(inbox.groupRows)
  if (shopRows.length + groupRows.length === 0) {
    // What an empty list says would load at every start, before the chats.
    const isFirstLoad = store.groups.loading && store.groups.groups.length === 0
    return isFirstLoad ? <Waiting /> : <InboxEmpty />
  }
  return (
    <>
      <Section title={t.shopAccounts} rows={shopRows} />
      <Section title={t.groupsAndPeople} rows={groupRows} />
    </>
  )
})

const Section = ({ title, rows }: { title: string; rows: readonly InboxRow[] }) =>
  rows.length > 0 && (
    <section>
      <InboxSection title={title} count={rows.length} />
      {rows.map((row) => (
        <HomeRow key={row.testId} row={row} />
      ))}
    </section>
  )

const HomeRow = observer(function HomeRow({ row }: { row: InboxRow }) {
  const { home, actions } = useHome()
  const isWide = useWideLayout()
  const { group, hisaabWala } = row
  return (
    <InboxConversationRow
      row={row}
      selected={isWide && group !== undefined && group.id === home.selected?.group.id}
      onTap={group && onHome(() => actions.openGroup({ group, hisaabWala }))}
    />
  )
})
