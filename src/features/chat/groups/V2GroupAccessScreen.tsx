/*
 * Lists the people of a group's roster and lets the user give or take away access one person at a
 * time. A tap opens a sheet that makes the change; a new roster from it is taken into the state,
 * and any other outcome loads the roster again. On leaving, the opener is told whether something
 * was changed.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { GroupRosterData, GroupRosterPerson } from '#data/chat/chat/groupRoster.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { teamScreen } from '#features/people/team/screens.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { AddGroupIcon, AddPersonIcon, RemovePersonIcon } from '#kit/icons.ts'
import { LoadFailed, LoadView } from '#kit/layout/LoadView.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { askRosterChange } from './askRosterChange.tsx'
import { GroupAccessState } from './GroupAccessState.ts'
import { GroupSection } from './GroupSection.tsx'
import styles from './groups.module.css'
import { groupTexts } from './texts/index.ts'

type Props = ScreenProps<{ roster: GroupRosterData }, boolean>

/** Lets assistant managers into a group, or out of it. */
const GroupAccess = observer(function GroupAccess({ roster: opened, close }: Props) {
  const app = useApp()
  const t = useTexts(groupTexts)
  const team = useTexts(teamTexts)
  // Made once, from the roster that the screen was opened with; a later roster prop would not
  // reach it.
  const [state] = useState(() => new GroupAccessState(app, opened))
  const leave = () => close(state.changed)
  useBack(leave)
  const { roster } = state
  const [isInDoubt, setInDoubt] = useState(false)
  // Doubt remains only if this load fails too. Once it succeeds, the list itself shows how things
  // stand.
  const lookAfterChange = async () => {
    await roster.load()
    setInDoubt(roster.hasFailed)
  }

  const change = async (person: GroupRosterPerson) => {
    // The newest roster goes along, because its revision is sent with the change; the opened one
    // serves until a value is there.
    const answer = await askRosterChange(app, roster.value ?? opened, person)
    // The sheet may stay open for long, so the state is checked before anything is written to it
    // or shown.
    if (!state.isCurrent) return
    // Only a roster is an object. What remains is "conflict" or undefined.
    if (typeof answer === 'object') {
      state.take(answer)
      snack(team.groupAccessUpdated, { tone: 'success' })
      return
    }
    // Closing the sheet also ends here: an earlier try in it may have reached the server without a
    // clear answer.
    await lookAfterChange()
    if (answer === 'conflict' && state.isCurrent) snack(team.groupChanged, { tone: 'warning' })
  }
  // People may be added over there, so the roster is loaded again on return.
  const openTeam = async () => {
    await open(teamScreen)
    if (state.isCurrent) await roster.load()
  }
  const row = (person: GroupRosterPerson) => (
    <Person key={person.userId} person={person} onChange={() => change(person)} />
  )
  const noOne = (
    <GroupSection>
      <p>{team.createAssistantFirst}</p>
      <V2Button outlined label={team.openTeam} icon={<AddGroupIcon />} onTap={openTeam} />
    </GroupSection>
  )
  return (
    <V2Page title={t.assistantAccess} subtitle={opened.groupName} onBack={leave} pad="16px" onRefresh={roster.load}>
      <p className={styles.intro}>{team.groupAccessExplained}</p>
      {isInDoubt && roster.hasFailed && !roster.isLoading ? (
        // Nobody knows whether the last change was made, so the older list says nothing.
        <LoadFailed failed={t.changeNotConfirmed} onRetry={lookAfterChange} />
      ) : (
        <LoadView of={roster}>{({ people }) => (people.length > 0 ? people.map(row) : noOne)}</LoadView>
      )}
    </V2Page>
  )
})

export default GroupAccess

/**
 * Without either right there is no button. With both, granting wins, and RosterChangeState picks
 * its operation by the same rule, so the label and the deed agree.
 */
function Person({ person, onChange }: { person: GroupRosterPerson; onChange: () => unknown }) {
  const t = useTexts(groupTexts)
  const { hasGroupAccess, noGroupAccess } = useTexts(teamTexts)
  const { userId, name, isMember, canAdd, canRemove } = person
  return (
    <GroupSection>
      <div>
        <h2 className={styles.heading}>{name}</h2>
        <p className={shared.soft14}>{isMember ? hasGroupAccess : noGroupAccess}</p>
      </div>
      {(canAdd || canRemove) && (
        <div className={styles.end}>
          <Button
            kind="text"
            look="v2"
            danger={!canAdd}
            label={canAdd ? t.grantGroupAccess : t.removeGroupAccess}
            icon={canAdd ? <AddPersonIcon /> : <RemovePersonIcon />}
            testId={`group-access-${userId}`}
            onTap={onChange}
          />
        </div>
      )}
    </GroupSection>
  )
}
