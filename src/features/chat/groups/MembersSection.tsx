/*
 * Lets the user choose who belongs to a private group. The section shows how many are chosen and
 * how many salesmen were dropped from the choice, and leaves it to LoadView when the list itself
 * is drawn. Ticks and searches go straight to PrivateGroupState, which holds the choice and
 * decides what a tick may change.
 */
import { observer } from 'mobx-react-lite'
import { maskedPhone } from '#core/phone/maskedPhone.ts'
import { sharedNames } from '#core/text/sharedNames.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { GroupSection, SectionHead } from './GroupSection.tsx'
import styles from './groups.module.css'
import type { PrivateGroupState } from './PrivateGroupState.ts'
import { SomeOfMany } from './SomeOfMany.tsx'
import { groupTexts } from './texts/index.ts'

export const MembersSection = observer(function MembersSection({ state }: { state: PrivateGroupState }) {
  const t = useTexts(chatTexts)
  const own = useTexts(groupTexts)
  const { selected } = useTexts(groupTexts)
  // The set of the chosen is changed in place, so the count follows only because an observer reads
  // its size while drawing.
  const { selectedMembers, droppedSalesmen, members } = state
  return (
    <GroupSection testId="group-section-members">
      <SectionHead title={t.members}>
        <span className={shared.soft14} data-testid="workspace-member-count">
          {selected(selectedMembers.size)}
        </span>
      </SectionHead>
      {droppedSalesmen > 0 && (
        <p className={styles.amber} data-testid="workspace-salesmen-dropped">
          {own.salesmenInGroup(droppedSalesmen)}
        </p>
      )}
      <LoadView of={members} failed={t.membersDidNotLoad}>
        {() => <MemberChoice state={state} />}
      </LoadView>
    </GroupSection>
  )
})

const MemberChoice = observer(function MemberChoice({ state }: { state: PrivateGroupState }) {
  const t = useTexts(groupTexts)
  const common = useTexts(commonTexts)
  const bhasha = useApp().get(Bhasha)
  // The chosen are named from the whole set and not from the shown people: somebody who is ticked
  // stays among them when a search hides his row.
  const { people, shownPeople, selectedMembers } = state
  // Saving works out what to send from the same set, so ticks have to wait until it is over.
  const { busy } = state.saving
  // Names are compared among all people, not only the shown ones. Two of one name with phones
  // ending in 003 and 777 get ••003 and ••777 after their roles; a name that stands alone gets the
  // role only.
  const isShared = sharedNames(people.map(({ name }) => name))
  // An empty list has two causes: the search matches nobody, or there is nobody to take in the
  // first place.
  const nobody = people.length > 0 ? common.noMatches : t.noEligibleMembers
  return (
    <>
      <SomeOfMany
        chosen={[...selectedMembers].map((id) => ({ id, name: state.nameOf(id) }))}
        count={people.length}
        searchHint={t.searchByName}
        onSearch={state.searchMembers}
        testId="workspace-member"
        disabled={busy}
        onToggle={state.toggleMember}
        empty={shownPeople.length === 0 && nobody}
        items={shownPeople.map(({ id, name, role, phone }) => ({
          id,
          title: name || '—',
          // The wrong one of two would read what isn't meant for him.
          sub: [roleLabel(bhasha, role), isShared(name) && maskedPhone(phone)].filter(Boolean).join(' · '),
          checked: selectedMembers.has(id),
          locked: state.isMe(id),
          testId: `workspace-member-${id}`,
        }))}
      />
      <p className={shared.soft14}>{t.salesmenNotListed}</p>
    </>
  )
})
