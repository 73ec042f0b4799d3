/*
 * Lists a group's members with their roles, and offers a search, a message to each of the others
 * and a way to the page of access. Typed text goes to the state, which filters and sorts, and the
 * card draws what comes out. The page of access is opened with the loaded roster, and when it
 * closes the state loads again to see what has changed.
 */
import { observer } from 'mobx-react-lite'
import type { ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { ChatIcon, ManageAccountsIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { groupAccessScreen } from './doors.ts'
import type { GroupDetailsState } from './GroupDetailsState.ts'
import styles from './MembersCard.module.css'
import { groupTexts } from './texts/index.ts'

/**
 * Undefined takes the message button away. The card passes it for the user's own row, too.
 */
type OnMessage = ((member: ChatGroupMember) => unknown) | undefined

/** More than these are searched. */
const SEEN_AT_ONCE = 6

export const MembersCard = observer(function MembersCard(props: { state: GroupDetailsState; onMessage: OnMessage }) {
  const { state, onMessage } = props
  const t = useTexts(chatTexts)
  const own = useTexts(groupTexts)
  const { clearSearch } = useTexts(commonTexts)
  const { memberCount } = useTexts(groupTexts)
  // The members are already narrowed by the search, so an empty list can also mean that nobody
  // matches.
  const { info, members, roster } = state
  // Counted before the search: by the narrowed list, the field would vanish as soon as six or
  // fewer match. A group of 6 has no field, one of 7 has it.
  const count = info?.members.length ?? 0
  const openAccess = async () => {
    // The row that leads here is drawn only with a roster; the check also tells the compiler so.
    if (!roster) return
    const wasChanged = await open(groupAccessScreen, { roster })
    // Anything but true counts as unchanged. Even then the state loads again and compares the
    // roster's revision, so a change made meanwhile is still noticed.
    if (state.isCurrent) await state.accessChecked(wasChanged === true)
  }
  return (
    <Card look="v2" gap="0 0 12px">
      <div className={styles.head}>
        <h2 className={styles.heading}>{memberCount(count)}</h2>
        {count > SEEN_AT_ONCE && (
          <V2SearchField
            hint={own.searchMembers}
            clearLabel={clearSearch}
            testId="v2-group-member-search"
            onChange={state.search}
          />
        )}
      </div>
      {members.map((member) => (
        <Member key={member.userId} member={member} onMessage={member.isMe ? undefined : onMessage} />
      ))}
      {members.length === 0 && <p className={styles.nobody}>{t.noMembersFound}</p>}
      {roster && (
        <Row
          lead={<ManageAccountsIcon width={24} />}
          title={own.assistantAccess}
          chevron
          testId="v2-group-access"
          onTap={openAccess}
        />
      )}
    </Card>
  )
})

/**
 * The user's own row says "you" whatever the name is, and an empty name of somebody else becomes a
 * dash, so that no row is left without a title.
 */
function Member({ member, onMessage }: { member: ChatGroupMember; onMessage: OnMessage }) {
  const { userId, name, role, isMe } = member
  const { message } = useTexts(chatTexts)
  const { you } = useTexts(commonTexts)
  return (
    <Row
      lead={<V2ChatAvatar seed={`user:${userId}`} name={name} kind="person" size={40} />}
      title={<span data-lines="2">{isMe ? you : name || '—'}</span>}
      sub={roleLabel(useApp().get(Bhasha), role)}
      trail={
        onMessage && (
          <span className={styles.message}>
            <IconButton
              label={`${message}: ${name}`}
              icon={<ChatIcon width={22} />}
              tone="var(--accent)"
              testId={`v2-group-member-message-${userId}`}
              onTap={() => onMessage(member)}
            />
          </span>
        )
      }
      testId={`v2-group-member-${userId}`}
    />
  )
}
