/*
 * A sheet that lists the people of the directory and answers with the one chosen and the kind of
 * call. The directory is loaded as a whole, and typing narrows the loaded list without another
 * request. Each row's two buttons close the sheet with the choice; starting the call is left to
 * the opener.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Load } from '#core/async/Load.ts'
import { isFound } from '#core/text/isFound.ts'
import { CallApi } from '#data/chat/calls/CallApi.ts'
import type { DirectoryUser } from '#data/chat/calls/callRecords.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { CallChoice } from './CallChoice.ts'
import { CallTwoWays } from './CallTwoWays.tsx'
import styles from './calls.module.css'

/**
 * Closed without a choice, the sheet gives its opener nothing to call.
 */
type Props = ScreenProps<object, CallChoice>

/** Who can be called, and found by a part of his name. */
export default observer(function V2CallPicker({ close }: Props) {
  const t = useTexts(callTexts)
  const { noMatches, clearSearch } = useTexts(commonTexts)
  const [search, setSearch] = useState('')
  // The loader doesn't depend on the search text, which is why its list of dependencies is empty.
  const people = useLoad((app) => new Load(app, () => app.get(CallApi).directory()), [])
  return (
    <>
      <SheetHead title={t.newCall}>
        <V2SearchField
          hint={t.searchByName}
          clearLabel={clearSearch}
          value={search}
          onChange={setSearch}
          testId="v2-call-search"
        />
      </SheetHead>
      <LoadView of={people} failed={t.teamDidNotLoad}>
        {(people) => {
          // People who can't receive calls are left out whatever is typed. The others are compared
          // by name and by username, so either may match.
          const shown = people.filter((person) => person.canReceive && isFound(search, person.name, person.username))
          // Also stands there when the directory has people but none of them can receive calls.
          if (shown.length === 0) return <p className={styles.nobody}>{noMatches}</p>
          // The whole record goes back with `video` added: a tap on the video button of person '2'
          // answers with his fields and `video: true`.
          return shown.map((person) => (
            <Person key={person.id} person={person} onCall={(video) => close({ ...person, video })} />
          ))
        }}
      </LoadView>
    </>
  )
})

/**
 * One row of the list. It doesn't know the sheet and passes on just which of the two buttons was
 * tapped.
 */
function Person({ person, onCall }: { person: DirectoryUser; onCall: (video: boolean) => void }) {
  // Somebody who isn't reachable now stays in the list and keeps his buttons; the line below his
  // name says so. An empty role is dropped from that line together with its dot.
  const { id, name, role, reachable } = person
  const bhasha = useApp().get(Bhasha)
  const { notReachable } = useTexts(callTexts)
  return (
    <Row
      lead={<V2ChatAvatar seed={`user:${id}`} name={name} kind="person" size={42} />}
      title={
        <span className={styles.name} data-lines="2">
          {name}
        </span>
      }
      sub={[roleLabel(bhasha, role), !reachable && notReachable].filter(Boolean).join(' · ')}
      trail={
        <CallTwoWays
          name={name}
          voiceTestId={`v2-call-person-voice-${id}`}
          videoTestId={`v2-call-person-video-${id}`}
          onCall={onCall}
        />
      }
      testId={`v2-call-person-${id}`}
    />
  )
}
