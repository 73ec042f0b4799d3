/*
 * Shows whom the user can write to, and closes with the id of the opened chat or with the wish for
 * a new group. NewChatState holds the people, the search and the running call; the sheet turns its
 * results into rows, a snack or an answer. While one chat is opening, the rows of the others
 * cannot be tapped.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { maskedPhone } from '#core/phone/maskedPhone.ts'
import type { ChatPerson } from '#data/chat/chat/people.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { teamScreen } from '#features/people/team/screens.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { AddGroupIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { NewChatState } from './NewChatState.ts'
import { homeTexts } from './texts/index.ts'
import type { V2NewChatResult } from './V2NewChatResult.ts'
import styles from './V2NewChatSheet.module.css'

/**
 * Nothing is handed in. Closing without a value is possible too, and then neither a chat nor a
 * group was chosen.
 */
type Props = ScreenProps<object, V2NewChatResult>

export default observer(function V2NewChatSheet({ close }: Props) {
  const app = useApp()
  // The function form makes the state once for each opened sheet; a plain `new` would build
  // another at each drawing.
  const [state] = useState(() => new NewChatState(app))
  // `void` keeps the promise from being returned, since React takes what an effect returns for its
  // cleanup.
  useEffect(() => void state.people.load(), [state])
  const chat = useTexts(chatTexts)
  const home = useTexts(homeTexts)
  const common = useTexts(commonTexts)
  const { addStaff } = useTexts(teamTexts)
  // Governs the row for a new group and the button for adding staff. A search that finds nobody
  // therefore offers neither, while an empty team offers both to whoever runs the shop.
  const mayMakeGroup = state.runsTheShop && !state.search.trim()

  // The sheet closes first and without an answer, then the team screen opens.
  const addSomebody = () => {
    close()
    void open(teamScreen)
  }
  // The sheet stays open when no id comes back, so he can try again or pick somebody else.
  const openChat = async (person: ChatPerson) => {
    const groupId = await state.openChat(person)
    // Without an id and without an error, nothing is said and nothing closes.
    if (groupId) close({ groupId })
    else if (state.opening.error) snack(state.opening.error, { tone: 'error' })
  }
  return (
    <div className={styles.sheet}>
      <SheetHead title={home.newChat}>
        <V2SearchField
          hint={chat.searchNameOrPhone}
          clearLabel={common.clearSearch}
          value={state.search}
          onChange={state.type}
          testId="v2-new-chat-search"
        />
      </SheetHead>
      {mayMakeGroup && (
        <Row
          lead={
            <span className={styles.group}>
              <AddGroupIcon width={24} />
            </span>
          }
          title={<b>{chat.newGroup}</b>}
          sub={chat.groupOfSelected}
          testId="v2-new-group"
          onTap={() => close('newGroup')}
        />
      )}
      <h3 className={styles.section}>{chat.teamMembers}</h3>
      <LoadView of={state.people} failed={chat.membersDidNotLoad} retryTestId="v2-new-chat-retry">
        {() =>
          state.shown.length > 0 ? (
            state.shown.map((person) => (
              <PersonRow
                key={person.id}
                person={person}
                isOpening={state.openingId === person.id}
                onTap={state.openingId && state.openingId !== person.id ? undefined : () => openChat(person)}
              />
            ))
          ) : (
            <div className={styles.note}>
              <p>{chat.noMembersFound}</p>
              {mayMakeGroup && <Button kind="text" label={addStaff} testId="v2-new-chat-add" onTap={addSomebody} />}
            </div>
          )
        }
      </LoadView>
    </div>
  )
})

/**
 * What one row needs; the sheet works out both `isOpening` and `onTap` from `openingId`.
 */
interface PersonRowProps {
  person: ChatPerson
  isOpening: boolean
  /**
   * Undefined while another person's chat is opening. The row that was tapped keeps its handler
   * and shows the ring.
   */
  onTap: (() => Promise<void>) | undefined
}

/**
 * Role and shops are joined only where they exist: with both there is a dot between them, with one
 * alone there is none. The phone follows in a span of its own, so that it can be styled apart.
 */
function PersonRow({ person, isOpening, onTap }: PersonRowProps) {
  const { id, name, role, shops, phone } = person
  const bhasha = useApp().get(Bhasha)
  // The row shows the masked form, though the search field also invites him to look for a phone
  // number.
  const number = maskedPhone(phone)
  return (
    <Row
      lead={<V2ChatAvatar seed={`user:${id}`} name={name} kind="person" size={44} />}
      title={<span className={styles.name}>{name || '—'}</span>}
      sub={
        <span data-lines="2">
          {[roleLabel(bhasha, role), shops].filter(Boolean).join(' · ')}
          {number && ' · '}
          <span className={styles.phone}>{number}</span>
        </span>
      }
      trail={isOpening && <Ring />}
      testId={`v2-new-chat-person-${id}`}
      onTap={onTap}
    />
  )
}
