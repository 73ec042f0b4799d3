/*
 * Builds the whole page of an older chat: the bar with title and search, the timeline with extra
 * pieces between the messages, and the composer below. The opened group becomes a state that is
 * passed down through GroupContext, so Header, the rows and the composer all work on the same one.
 * While the group isn't there, only the bar and the wallpaper remain. `onStarted` waits for the
 * chat to be loaded, and that wait is dropped when the state changes or the page goes away.
 */
import { when } from 'mobx'
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import type { App } from '#core/App.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { GroupState } from '#features/chat/chat/GroupState.ts'
import { GroupTimeline } from '#features/chat/chat/GroupTimeline.tsx'
import type { OpenedGroup } from '#features/chat/chat/screens.ts'
import type { RowViews } from '#features/chat/chat/timelineRows.ts'
import { GroupContext, useGroup, useOpenedGroup } from '#features/chat/chat/useGroup.ts'
import { SaleChatBackdrop } from '#kit/chat/cards/SaleChatBackdrop.tsx'
import type { V2SuchiTukda } from '#kit/chat/timeline/TimelineRow.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BackArrowIcon, NextIcon, SearchIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { open } from '#kit/stack/open.tsx'
import type { LookName } from '#kit/theme/LookName.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { chatGroupInfoScreen } from '#unopened/chat/groups/screens.ts'
import { findInGroup } from './findInGroup.ts'
import styles from './OlderFrame.module.css'

interface Props extends HeaderProps {
  opened: OpenedGroup
  look: LookName
  views: (group: GroupState, app: App) => RowViews
  /** Between the messages, each at its time (`samay`); what is later than all of them stands below. */
  pieces?: readonly V2SuchiTukda[]
  /** When there is no message yet. */
  empty: string
  composer: ReactNode
  /** Once the server has answered. */
  onStarted?: (() => unknown) | undefined
}

/** What both older looks of a chat have: the bar, the messages on their wallpaper, and what one writes with. */
export const OlderFrame = observer(function OlderFrame(props: Props) {
  // `onBack` isn't taken out here, because it has to stay in `header` for the bar; the next line
  // reads it from `props`.
  const { opened, look, views, pieces = [], empty, composer, onStarted, ...header } = props
  const { state, isThere } = useOpenedGroup(opened, props.onBack !== undefined)
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each group
  useEffect(() => onStarted && when(() => state.chat.isLoaded, onStarted), [state])
  const { messages, chat } = state
  // This takes the last entry of the list as the latest message. Without messages it is the start
  // of 1970, so pieces with a present-day time all go below.
  const lastAt = messages.at(-1)?.createdAt ?? new Date(0)
  // If the last message is from 14:00 on 5 March, a piece for 0:00 that day stands between the
  // messages and one for 0:00 on 6 March stands below. A piece without a time is always below; one
  // with exactly the same time is not.
  const isBelow = ({ samay }: V2SuchiTukda) => samay === undefined || samay > lastAt
  // These count as content too: a chat without messages but with a piece below doesn't show the
  // `empty` text.
  const foot = pieces.filter(isBelow)
  return (
    <GroupContext value={state}>
      <Page look={look} ownScroll top={<Header {...header} />} bottom={isThere && composer}>
        <SaleChatBackdrop>
          {isThere && <GroupTimeline views={views} cards={pieces.filter((piece) => !isBelow(piece))} foot={foot} />}
          {look === 'bv' && <span className={styles.fade} />}
          {isThere && !chat.loading && messages.length + foot.length === 0 && (
            <p className={styles.empty} data-testid="older-chat-empty">
              {empty}
            </p>
          )}
        </SaleChatBackdrop>
      </Page>
    </GroupContext>
  )
})

interface HeaderProps {
  avatar?: (title: string) => ReactNode
  status: (group: GroupState) => string
  /** Missing where the chat stands in the place of a list. */
  onBack: (() => void) | undefined
  /** The user doesn't belong to the group any more. */
  onLeft: () => unknown
  actions?: ReactNode
}

const Header = observer(function Header({ avatar, status, onBack, onLeft, actions }: HeaderProps) {
  const state = useGroup()
  const { titleOf } = useApp().get(ChatFirstStore)
  const { back } = useTexts(commonTexts)
  const { group, people, chat } = state
  // The loaded info wins over the name the group was opened with, which serves until the info is
  // there or when its name is empty.
  const name = people.info?.name || group.name
  // The heading shows `title`, while the avatar is given the plain `name`. An empty result of
  // titleOf falls back to that name.
  const title = titleOf({ ...group, name }) || name
  const showInfo = async () => {
    const end = await open(chatGroupInfoScreen, { group, title })
    // Leaving ends here without loading anything, as the user has no more business in the group.
    // Any other result loads people and messages again, but only if this state is still the
    // current one; closing without a result changes nothing.
    if (end === 'left') await onLeft()
    else if (end && state.isCurrent) await Promise.all([people.load(), chat.refreshAfterReturn()])
  }
  return (
    <header className={styles.header}>
      {onBack && (
        <IconButton
          label={back}
          icon={<BackArrowIcon width={24} />}
          tone="currentcolor"
          testId="older-chat-back"
          onTap={onBack}
        />
      )}
      <Tap className={styles.title} testId="older-chat-info" onTap={showInfo}>
        {avatar?.(name)}
        <span>
          <h1 data-lines="2">{title}</h1>
          <span data-testid="older-chat-status">{status(state)}</span>
        </span>
        {avatar && <NextIcon className={styles.next} width={20} />}
      </Tap>
      <IconButton
        label="Is chat me dhoondho"
        icon={<SearchIcon width={24} />}
        tone="currentcolor"
        testId="older-chat-find"
        onTap={() => findInGroup(state, title)}
      />
      {actions}
    </header>
  )
})
