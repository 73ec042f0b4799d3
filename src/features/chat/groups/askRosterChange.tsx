/*
 * Asks for a reason in a sheet and then adds a person to a group's roster or removes him. The
 * sheet draws on a RosterChangeState, which sends the change and holds the reason, the error and
 * the lock on the field. It closes by itself only on a new roster or a conflict; after a refusal
 * it stays open for another try.
 */
import { observer } from 'mobx-react-lite'
import type { App } from '#core/App.ts'
import type { GroupRosterData, GroupRosterPerson } from '#data/chat/chat/groupRoster.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './groups.module.css'
import { RosterChangeState } from './RosterChangeState.ts'
import { groupTexts } from './texts/index.ts'

type Answer = GroupRosterData | 'conflict'

/**
 * Limits what can be typed into the reason field.
 */
const MOST_LETTERS = 240

/** Asks why, and does it. undefined: he changed his mind. */
export function askRosterChange(
  app: App,
  roster: GroupRosterData,
  person: GroupRosterPerson,
): Promise<Answer | undefined> {
  // Made once for each sheet, outside the component, so that the reason and the id of the change
  // last through all its renders and tries.
  const state = new RosterChangeState(app, roster, person)
  return showSheet<Answer>((close) => <RosterChange state={state} groupName={roster.groupName} close={close} />, {
    dismissable: false,
  })
}

interface Props {
  state: RosterChangeState
  groupName: string
  close: (answer?: Answer) => void
}

const RosterChange = observer(function RosterChange({ state, groupName, close }: Props) {
  const t = useTexts(groupTexts)
  const { cancel } = useTexts(commonTexts)
  const { busy, error } = state.change
  useBusy(busy)
  // The reason stays locked after an unclear answer too. After a status of 500, the next tap
  // repeats the same change with the same reason; after 403 the field opens again.
  const { person, operation, reason, isReasonLocked } = state
  const label = operation === 'add' ? t.grantGroupAccess : t.removeGroupAccess
  const confirm = async () => {
    const answer = await state.confirm()
    // A refusal gives no answer here, and its text shows at the field. A reason of spaces alone is
    // refused before anything is sent.
    if (answer) close(answer)
  }
  return (
    <div className={styles.section} data-look="v2">
      <SheetHead title={label} busy={busy} onClose={close} />
      <p>
        <b>{person.name}</b>
        <br />
        <span className={shared.soft14}>{groupName}</span>
      </p>
      <V2Field
        label={t.reasonForChange}
        lines={3}
        maxLength={MOST_LETTERS}
        value={reason}
        disabled={isReasonLocked}
        error={error}
        testId="group-access-reason"
        onChange={state.setReason}
      />
      <V2Button
        label={label}
        danger={operation === 'remove'}
        minHeight={54}
        busy={busy}
        testId="group-access-confirm"
        onTap={confirm}
      />
      <V2Button outlined minHeight={54} label={cancel} onTap={busy ? undefined : () => close()} />
    </div>
  )
})
