/*
 * Draws the list of chats with its search, or, outside a navigation, the chat itself for somebody
 * who has just one. ChatFirstStore holds the groups; they are refreshed on mounting and reloaded
 * after a chat or the sheet for a new one closes. Groups chooses between waiting, failure,
 * emptiness and the filtered rows, and GroupRow draws a single row. A caller can also name a group
 * that opens by itself once it has been loaded.
 */
import { when } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { isFound } from '#core/text/isFound.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { shopGroupsOf } from '#data/chat/chat/groupsOfShops.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SearchField } from '#kit/controls/SearchField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  BackArrowIcon,
  BellOffIcon,
  BubblesIcon,
  CameraIcon,
  ChatIcon,
  DocumentIcon,
  NothingFoundIcon,
} from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { open } from '#kit/stack/open.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { newChatSheet } from '#unopened/chat/groups/screens.ts'
import { routeDoors, setupReads } from '#unopened/homes/chat-first/screens.ts'
import { OlderAvatar } from '#unopened/kit/avatar/OlderAvatar.tsx'
import { ShuruatCard } from '#unopened/people/onboarding/screens.ts'
import styles from './ChatGroups.module.css'
import { ClassicChat } from './ClassicChat.tsx'
import { type OlderWords, olderPreview, olderTime } from './preview.ts'
import { chatGroupScreen, type OlderChats } from './screens.ts'

/**
 * These words stay the same whatever language is chosen, unlike the texts from useTexts. They are
 * handed to olderPreview and olderTime as a parameter.
 */
const words: OlderWords = {
  hidden: 'ye message hata diya gaya',
  image: 'Photo',
  file: 'File',
  noMessages: 'abhi koi message nahi',
  newMessages: (count) => `${count} naye message`,
  yesterday: 'Kal',
}

interface Props extends OlderChats {
  /** Missing inside a navigation. */
  onBack?: () => void
}

/** The oldest list of chats. */
export default observer(function ChatGroups({ openGroupId, onBack }: Props) {
  const app = useApp()
  const store = app.get(ChatFirstStore)
  const { back, chat } = useTexts(commonTexts)
  const reload = () => store.refresh({ force: true })
  // Waits until the chat is closed and then reloads, so that the row shows the new state or goes
  // away if the group was left. The result of the screen is not looked at, since the reload serves
  // both ways out.
  const openGroup = async (group: ChatGroup) => {
    await open(chatGroupScreen, { group })
    await reload()
  }
  // The sheet gives back only an id, so the list must be reloaded before the group can be looked
  // up in it. Without an id, or if the group is not among the visible ones, nothing opens.
  // Otherwise openGroup reloads once more after the chat.
  const startChat = async () => {
    const id = await open(newChatSheet)
    await reload()
    const group = store.visible.find((group) => group.id === id)
    if (group) await openGroup(group)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: it opens once, also when the group comes with a later load
  useEffect(() => {
    void store.refresh()
    // A function, so that `when` reads store.visible afresh at each check and notices a group that
    // arrives late. `when` fires at most once, hence later reloads do not open the group again,
    // and the disposer it returns is the effect's cleanup: unmounting first cancels the opening.
    const wanted = () => store.visible.find(({ id }) => id === openGroupId)
    if (openGroupId)
      return when(
        () => !store.groups.loading && wanted() !== undefined,
        () => void openGroup(wanted()!),
      )
  }, [])

  const groups = store.visible
  const [only] = groups
  // While the list is loaded anew, the chat stays: whoever writes there would lose his place.
  if (!onBack && only && groups.length === 1) {
    // The key decides when a chat is kept. A reload with the same id leaves it mounted with its
    // half-written text; another only group mounts it anew, which is needed because ClassicChat
    // keeps the group of its first render. After leaving, the reload empties the list and the page
    // below takes over.
    return <ClassicChat key={`chat-${only.id}`} group={only} onLeft={reload} onNewChat={startChat} onStarted={reload} />
  }
  // Reached with no group, with several, or with onBack given, where even a single group is shown
  // as a row.
  return (
    <Page
      testId="older-chats"
      onRefresh={reload}
      top={
        <header className={styles.bar}>
          {onBack && (
            <IconButton
              label={back}
              icon={<BackArrowIcon width={24} />}
              tone="currentcolor"
              testId="older-chats-back"
              onTap={onBack}
            />
          )}
          <h1>{chat}</h1>
        </header>
      }
    >
      <Groups groups={groups} onRetry={reload} onOpen={openGroup} />
      <Tap className={styles.new} aria-label="Nayi baat" title="Nayi baat" testId="older-new-chat" onTap={startChat}>
        <ChatIcon width={24} />
      </Tap>
    </Page>
  )
})

interface GroupsProps {
  /**
   * The visible groups before the search; the query is applied further down.
   */
  groups: readonly ChatGroup[]
  onRetry: () => unknown
  onOpen: (group: ChatGroup) => unknown
}

/**
 * An empty list and a filled one treat trouble differently. With nothing to show, loading and
 * failure take the whole place; with rows at hand a reload leaves them standing, and a failure
 * merely adds a line with a retry button above them.
 */
const Groups = observer(function Groups({ groups, onRetry, onOpen }: GroupsProps) {
  const app = useApp()
  // `groups` from the store is the load with its loading and hasFailed, renamed because the prop
  // of that name is the array. titleOf is called without its store in front, so it must work
  // without `this`.
  const { groups: list, titleOf } = app.get(ChatFirstStore)
  const { retry, couldNotLoad } = useTexts(commonTexts)
  const { findChat } = useTexts(chatTexts)
  const [query, search] = useState('')
  // Built by the initializer once for each mount, so ShuruatCard receives the same object on later
  // renders.
  const [reads] = useState(() => setupReads(app))
  const { loading, hasFailed } = list
  if (groups.length === 0) {
    if (loading) return <Waiting />
    const none = 'Abhi koi group nahi hai.\nApni dukaan ka group banne par yahan dikhega.'
    // The retry button belongs to a failure; a list that loaded and is simply empty gets none.
    const again = hasFailed ? { label: retry, onTap: onRetry, testId: 'older-chats-retry' } : undefined
    return <StateView icon={<BubblesIcon width={46} />} text={hasFailed ? couldNotLoad : none} action2={again} />
  }
  // The card knows a shop only by its id, which is wrapped as a list of one shop to ask for its
  // group. A shop without a group among the visible ones opens nothing.
  const openShopChat = (shopId: string) => {
    const [found] = shopGroupsOf([{ id: shopId, name: '' }], groups)
    return found?.group && onOpen(found.group)
  }
  const wanted = query.trim()
  // A match in one place is enough: the shown title, the group's own name, the text of the last
  // message or its sender. Earlier messages are not searched here, so "parcha" finds a group only
  // while that word stands in one of these four.
  const shown = groups.filter(
    (group) =>
      isFound(wanted, titleOf(group)) ||
      [group.name, group.lastBody, group.lastSender].some((text) => isFound(wanted, text)),
  )
  // The card stays above the rows even when the search finds nothing. An address without an entry
  // in routeDoors is passed over by the optional call.
  return (
    <>
      <div className={styles.search}>
        <SearchField
          look="inbox"
          hint={findChat}
          clearLabel="Saaf karo"
          value={query}
          testId="older-chats-search"
          onChange={search}
        />
      </div>
      <ShuruatCard
        refreshKey={0}
        reads={reads}
        openPlace={async (address) => routeDoors[address]?.(app)}
        openShopChat={openShopChat}
      />
      {hasFailed && (
        <p className={styles.old} role="status">
          {couldNotLoad}
          <Button kind="text" label={retry} fontSize={14} onTap={onRetry} />
        </p>
      )}
      {shown.length === 0 ? (
        <StateView
          icon={<NothingFoundIcon width={48} />}
          title="Kuchh nahi mila"
          text={`"${wanted}" kisi group ke naam, aakhri message\nya bhejne wale me nahi mila.`}
          testId="older-chats-none"
        />
      ) : (
        <div className={styles.list}>
          {shown.map((group) => (
            <GroupRow key={group.id} group={group} title={titleOf(group) || group.name} onTap={() => onOpen(group)} />
          ))}
        </div>
      )}
    </>
  )
})

/**
 * The title comes from outside, because the store's title can differ from group.name; the avatar
 * uses the group's own name.
 */
function GroupRow({ group, title, onTap }: { group: ChatGroup; title: string; onTap: () => unknown }) {
  const now = useNow()
  const { id, name, kind, unread, muted, lastMediaKind, lastHidden } = group
  // Muting wins over the count: 3 unread in a muted group show the bell, but neither badge nor
  // highlight. Below, `|| undefined` leaves data-new out altogether, since React would write false
  // as the text "false" and a selector for the bare attribute would still match.
  const isNew = unread >= 1 && !muted
  // Whatever is not an image gets the document icon, even a missing kind; the row draws the icon
  // only when there is a kind and the last message is not hidden.
  const MediaIcon = lastMediaKind === 'image' ? CameraIcon : DocumentIcon
  return (
    <Tap className={styles.row} data-new={isNew || undefined} testId={`older-chat-${id}`} onTap={onTap}>
      <OlderAvatar id={id} name={name} size={52} isGroup={kind !== 'dm'} />
      <span className={shared.rest}>
        <span className={styles.line}>
          <b>{title}</b>
          <time>{olderTime(group.lastAt, now, words)}</time>
        </span>
        <span className={styles.line}>
          {lastMediaKind && !lastHidden && <MediaIcon width={14} />}
          <span className={styles.preview} data-lines="1">
            {olderPreview(group, words)}
          </span>
          {muted && <BellOffIcon width={16} role="img" aria-label="Ghanti band" />}
          {isNew && <CountBadge n={unread} fill="var(--accent)" testId={`older-unread-${id}`} />}
        </span>
      </span>
    </Tap>
  )
}
