/*
 * Lists the people whom the state offers, below a search field, for tapping one or ticking
 * several. The state does the filtering and keeps the selection; the picker reads both and passes
 * taps back, to `state.toggle` where there are boxes and to the caller's `onTap` where there are
 * none. PersonRow tells its three looks apart by which optional props it gets.
 */
import { observer } from 'mobx-react-lite'
import { type ChatPerson, chatRoleName } from '#data/chat/chat/people.ts'
import { Button } from '#kit/controls/Button.tsx'
import { SearchField } from '#kit/controls/SearchField.tsx'
import { ChatIcon, CheckCircleIcon, CheckIcon, EmptyCircleIcon } from '#kit/icons.ts'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { Row } from '#kit/layout/Row.tsx'
import shared from '#kit/theme/shared.module.css'
import { OlderAvatar } from '#unopened/kit/avatar/OlderAvatar.tsx'
import styles from './groups.module.css'
import type { NewChatState } from './NewChatState.ts'

interface Props {
  state: NewChatState
  /** Where one person is enough. */
  onTap: (person: ChatPerson) => unknown
}

/** Whom to write to, or who belongs to a group. */
export const PeoplePicker = observer(function PeoplePicker({ state, onTap }: Props) {
  const { candidates, alreadyIn, selected, addToGroupId, mode } = state
  // Both conditions are needed: when people are added to a group the tabs are hidden and the mode
  // is still 'person'.
  const hasBoxes = addToGroupId !== undefined || mode === 'byHand'
  // The count covers everybody chosen, also those whom the search hides, while the button beside
  // it works on those in view. No candidates can mean two things: members that match show that
  // everybody found is in the group already, and otherwise nothing was found. In the first case
  // the note stands alone, since the band and the members' rows appear only below candidates.
  return (
    <div>
      <div className={styles.search}>
        <SearchField
          hint="Naam, role ya dukaan se dhoondho"
          clearLabel="Saaf karo"
          value={state.query}
          testId="new-chat-search"
          onChange={state.search}
        />
      </div>
      {hasBoxes && candidates.length > 0 && (
        <div className={styles.chosen}>
          <span data-testid="new-chat-count">{selected.size} chune</span>
          <Button
            kind="text"
            fontSize={14}
            label={state.areAllChosen ? 'hatao' : 'sab chuno'}
            testId="new-chat-all"
            onTap={state.toggleAll}
          />
        </div>
      )}
      {candidates.length === 0 && (
        <ListNote
          text={alreadyIn.length ? 'Ye sab pehle se is group me hain — jodne ko koi bacha nahi.' : 'kuchh nahi mila'}
        />
      )}
      {candidates.map((person) => (
        <PersonRow
          key={person.id}
          person={person}
          {...(hasBoxes && { isChosen: selected.has(person.id) })}
          onTap={() => (hasBoxes ? state.toggle(person.id) : onTap(person))}
        />
      ))}
      {candidates.length > 0 && alreadyIn.length > 0 && (
        <h2 className={styles.band}>Pehle se is group me ({alreadyIn.length})</h2>
      )}
      {candidates.length > 0 && alreadyIn.map((person) => <PersonRow key={person.id} person={person} />)}
    </div>
  )
})

interface PersonRowProps {
  person: ChatPerson
  /**
   * Missing means no box at all, whereas false is an empty box; that is why the picker leaves the
   * prop out instead of passing false.
   */
  isChosen?: boolean
  /**
   * Missing for somebody who is in the group already.
   */
  onTap?: () => unknown
}

function PersonRow({ person: { id, name, role, shops }, isChosen, onTap }: PersonRowProps) {
  const Box = isChosen ? CheckCircleIcon : EmptyCircleIcon
  // The missing `onTap` has to be tested first: members' rows have no `isChosen` either and would
  // otherwise get the chat icon.
  const trail = !onTap ? (
    <span className={styles.inside}>
      <CheckIcon width={16} />
      andar hai
    </span>
  ) : isChosen === undefined ? (
    <ChatIcon className={shared.soft13} width={18} />
  ) : (
    <Box className={styles.box} width={24} height={24} />
  )
  // `filter(Boolean)` drops an empty role or shop text, so a person without shops shows the role
  // alone, with no separator behind it. `selected` is passed only for rows with a box.
  return (
    <Row
      lead={<OlderAvatar id={id} name={name} size={42} />}
      title={name || '—'}
      sub={<span data-lines="1">{[chatRoleName(role), shops].filter(Boolean).join(' · ')}</span>}
      trail={trail}
      {...(isChosen !== undefined && { selected: isChosen })}
      testId={`new-chat-with-${id}`}
      onTap={onTap}
    />
  )
}
