/*
 * Draws one group in the older look by filling OlderFrame with its own bubbles, status line,
 * avatar and composer. What is opened is put together once on mounting, while `views` and `status`
 * are functions that take the group's state. The component serves both as a page and in the place
 * of the list, so going back, leaving and starting a new chat are left to the caller's callbacks.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { GroupState } from '#features/chat/chat/GroupState.ts'
import { dayLabel, UnreadLine } from '#features/chat/chat/GroupTimeline.tsx'
import type { OpenedGroup } from '#features/chat/chat/screens.ts'
import type { RowViews } from '#features/chat/chat/timelineRows.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { ChatIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { OlderAvatar } from '#unopened/kit/avatar/OlderAvatar.tsx'
import { MessageBubble } from './MessageBubble.tsx'
import { OlderComposer } from './OlderComposer.tsx'
import { OlderFrame } from './OlderFrame.tsx'
import { OlderMessages } from './OlderMessages.ts'
import type { OlderChat } from './screens.ts'
import { classicSources } from './sourceSheets.tsx'
import { classicStatus } from './words.ts'

interface Props extends OlderChat {
  /** Missing where the chat stands in the place of the list. */
  onBack?: () => void
  onLeft: () => unknown
  onNewChat?: () => unknown
  onStarted?: () => unknown
}

function views(group: GroupState): RowViews {
  // Made once for each call and shared by the bubbles, so that each message can be seen together
  // with the others of its group.
  const all = new OlderMessages(group)
  return {
    message: (message) => <MessageBubble message={message} all={all} />,
    day: dayLabel,
    unread: (count) => <UnreadLine count={count} text="yahan se naye message" />,
    showsHidden: true,
  }
}

/**
 * Picks plain values out of the group's state, the roster reduced to names, so classicStatus needs
 * to know nothing of GroupState.
 */
const status = ({ group, chat }: GroupState) =>
  classicStatus({
    kind: group.kind,
    typing: chat.typingNames,
    isConnected: chat.connected,
    members: chat.roster.map(({ name }) => name),
  })

/** A group in its oldest look, as a page or in the place of the list. */
export const ClassicChat = observer(function ClassicChat({
  group,
  shared,
  onBack,
  onLeft,
  onNewChat,
  onStarted,
}: Props) {
  const app = useApp()
  // Kept from the first render: a different `group` prop does not replace it, so a caller that
  // switches groups must change the key, as ChatGroups does. The spread leaves the `shared` key
  // out when nothing is shared, instead of setting it to undefined.
  const [opened] = useState<OpenedGroup>(() => ({
    group,
    hisaabWala: false,
    askSource: classicSources(app),
    ...(shared && { shared }),
  }))
  // The button for a new chat appears only if the caller gives onNewChat, as ChatGroups does where
  // this chat hides the list and its own button.
  return (
    <OlderFrame
      opened={opened}
      look="older"
      views={views}
      status={status}
      avatar={(name) => <OlderAvatar id={group.id} name={name} size={36} isGroup={group.kind !== 'dm'} onBar />}
      empty={'Abhi koi message nahi.\nPehla aap likhiye.'}
      composer={<OlderComposer hint="Message likhiye" photoWord="Photo" />}
      onBack={onBack}
      onLeft={onLeft}
      onStarted={onStarted}
      actions={
        onNewChat && (
          <IconButton
            label="Nayi baat"
            icon={<ChatIcon width={24} />}
            tone="currentcolor"
            testId="older-chat-new"
            onTap={onNewChat}
          />
        )
      }
    />
  )
})
