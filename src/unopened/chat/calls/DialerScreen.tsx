/*
 * Shows the team directory, narrows it by a search and starts a voice call from a teammate's tile.
 * One load of the directory feeds the page, and the search text is local state that filters the
 * loaded people while rendering, so a change of the text needs no new load. The people found are
 * drawn by Teammate, which chooses what to show from the user's flags and hands a tap to
 * v2OpenCall. The header leads on to the call history and to the screen about call reliability.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { Load } from '#core/async/Load.ts'
import { CallApi } from '#data/chat/calls/CallApi.ts'
import type { DirectoryUser } from '#data/chat/calls/callRecords.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { v2OpenCall } from '#features/chat/calls/doors.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SearchField } from '#kit/controls/SearchField.tsx'
import { CallIcon, GroupIcon, HistoryIcon, ShieldIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './calls.module.css'
import { callHistoryScreen, callReliabilityScreen } from './screens.ts'
import { colourIndex, isTeammateFound, teammateInitials } from './teammate.ts'
import { olderCallTexts } from './texts/index.ts'

export default observer(function DialerScreen({ close }: ScreenProps<object>) {
  const t = useTexts(olderCallTexts)
  const { retry } = useTexts(commonTexts)
  const [search, setSearch] = useState('')
  // The search plays no part in what is loaded, so the dependency list stays empty. Refreshing the
  // page runs this same load again through people.load.
  const people = useLoad((app) => new Load(app, () => app.get(CallApi).directory()), [])
  const actions = (
    <>
      <IconButton
        label={t.callReliability}
        icon={<ShieldIcon width={24} />}
        onTap={() => open(callReliabilityScreen)}
      />
      <IconButton label={t.callHistory} icon={<HistoryIcon width={24} />} onTap={() => open(callHistoryScreen)} />
    </>
  )
  return (
    <Page title={t.teamCalls} onBack={close} actions={actions} onRefresh={people.load}>
      <div className={styles.search}>
        <SearchField hint={t.searchTeammates} value={search} onChange={setSearch} />
      </div>
      <LoadView of={people} failed={t.teammatesDidNotLoad} retry={retry}>
        {(people) => {
          // In here `people` is the loaded array; it hides the load of the same name outside. The
          // filter sees the search text as it was typed, blanks included.
          const shown = people.filter((person) => isTeammateFound(person, search))
          if (shown.length > 0)
            return (
              <div className={styles.list}>
                {shown.map((user) => (
                  <Teammate key={user.id} user={user} />
                ))}
              </div>
            )
          // Reached only when nobody is left to show. A search of blanks counts as no search: "  "
          // gives the text for a team without members, "ravi" the one for a search without a
          // match.
          const text = search.trim() ? t.noTeammatesFound : t.noTeammatesYet
          return <StateView icon={<GroupIcon width={56} />} text={text} />
        }}
      </LoadView>
    </Page>
  )
})

/**
 * The flags exclude one another in the facts: who cannot receive is marked unavailable and has no
 * tap on the call button, and the request to open the app appears only for somebody who can
 * receive but is neither online nor has a device. Somebody offline with a device gets neither note
 * and can be called.
 */
function Teammate({ user }: { user: DirectoryUser }) {
  const t = useTexts(olderCallTexts)
  const { voiceCall } = useTexts(callTexts)
  const { id, username, businessName, role, canReceive, online, hasDevice } = user
  // `||` and not `??`, so that an empty name also falls through: no name with the username "ravi"
  // gives "ravi", and neither gives the general word. The face still takes its initials from
  // user.name and shows "?" for such a person.
  const name = user.name || username || t.teammate
  return (
    <div className={styles.tile}>
      <span className={styles.face} data-colour={colourIndex(id)} aria-hidden="true">
        {teammateInitials(user.name)}
        {online && <span className={styles.dot} />}
      </span>
      <div className={styles.words}>
        <b>{name}</b>
        <div className={styles.facts}>
          {username && <span>@{username}</span>}
          {businessName && <span>{businessName}</span>}
          {role && <span className={styles.chip}>{role}</span>}
          {!canReceive && <span>{t.unavailable}</span>}
          {canReceive && !online && !hasDevice && <span className={styles.warn}>{t.openAppToReceive}</span>}
        </div>
      </div>
      <IconButton
        label={`${voiceCall}, ${name}`}
        icon={<CallIcon width={24} />}
        tone="var(--green-deep)"
        onTap={canReceive ? () => void v2OpenCall(id, user.name) : undefined}
      />
    </div>
  )
}
