/*
 * Shows the details of one chat group and lets the user rename it, mute it, add or remove people,
 * or leave. One GroupDetailsState is shared by the screen and its parts: it loads the details,
 * carries the mute switch and remembers whether something changed. The actions follow one pattern:
 * ask or open a sheet, stop if that came to nothing, then tell the state, then the user. On
 * closing, the caller learns of a change or of having left.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { formatDate } from '#core/time/dateText.ts'
import type { ChatGroupInfo, ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import { chatRoleName } from '#data/chat/chat/people.ts'
import { GroupDetailsState } from '#features/chat/groups/GroupDetailsState.ts'
import { Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { AddPersonIcon, BellIcon, BellOffIcon, EditIcon, LogOutIcon, RemovePersonIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { OlderAvatar } from '#unopened/kit/avatar/OlderAvatar.tsx'
import styles from './groups.module.css'
import { askLeave, askName, askRemove } from './infoActions.ts'
import { newChatSheet, type OlderGroupInfo } from './screens.ts'

/**
 * The screen answers with whether something changed, or with 'left' once the user has gone from
 * the group.
 */
type Props = ScreenProps<OlderGroupInfo, boolean | 'left'>

export default observer(function ChatGroupInfoScreen({ group, title, close }: Props) {
  const app = useApp()
  // The initialiser runs on the first render alone, so later renders keep the same state and what
  // it has noted.
  const [state] = useState(() => new GroupDetailsState(app, group, title))
  // `void` drops the promise, since an effect may return nothing but a cleanup function.
  useEffect(() => void state.details.load(), [state])
  const back = () => close(state.changed)
  // The same function serves the button in the page header, so both ways back report `changed`
  // alike.
  useBack(back)
  const { details } = state
  // A forbidden group gets a sentence of its own in place of the general failure text.
  const failed = state.isForbidden
    ? 'Is group tak pahunch nahi.'
    : failureText(app.get(Bhasha), details.failure, 'Jaankari nahi mili')
  const leave = async () => {
    // An answer of no, or a leave that didn't succeed, keeps the screen open.
    if (!(await askLeave(app, group.id, title))) return
    state.noteChange()
    // Closes with 'left' and not with `changed`, so that the caller can tell leaving from a mere
    // edit.
    close('left')
  }
  return (
    <Page testId="older-info" title="Group ke baare me" backTestId="older-info-back" onBack={back}>
      <LoadView of={details} failed={failed}>
        {(info) => (
          <div className={styles.info}>
            <Head info={info} state={state} />
            <Bell state={state} />
            <Members info={info} state={state} />
            {info.kind !== 'dm' && (
              <Card>
                <Row
                  lead={<LogOutIcon width={24} />}
                  title="Group chhodo"
                  sub="Iske baad ye chat aapko nahi dikhegi"
                  danger
                  testId="older-leave"
                  onTap={leave}
                />
              </Card>
            )}
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * `info` is the loaded data as LoadView hands it over; `state` is the shared object through which
 * changes are made.
 */
interface PartProps {
  info: ChatGroupInfo
  state: GroupDetailsState
}

/**
 * A direct chat never names a shop. Otherwise the shop name follows the kind when there is one:
 * 'Dukaan ka group · Asha Store', or just 'Dukaan ka group'. Every kind but 'dm' and 'shop' reads
 * as a work group.
 */
function kindLine({ kind, shopName }: ChatGroupInfo): string {
  if (kind === 'dm') return 'Ek-se-ek baat'
  return [kind === 'shop' ? 'Dukaan ka group' : 'Kaam ka group', shopName].filter(Boolean).join(' · ')
}

/**
 * Unknown parts drop out together with their separator. Three members, no known maker and the 5th
 * of March 2026 give '3 log · 05/03/2026'.
 */
const madeLine = ({ members, createdBy, createdAt }: ChatGroupInfo): string =>
  [`${members.length} log`, createdBy && `banaya: ${createdBy}`, createdAt && formatDate(createdAt, 'dd/MM/yyyy')]
    .filter(Boolean)
    .join(' · ')

const Head = observer(function Head({ info, state }: PartProps) {
  const app = useApp()
  const { id, name, kind, canManage } = info
  // The snack waits for `edited`, so it appears after the state has dealt with the new name.
  const rename = async () => {
    if (!(await askName(app, info))) return
    await state.edited()
    snack('Naam badal gaya')
  }
  return (
    <Card>
      <div className={styles.head}>
        <OlderAvatar id={id} name={name} size={84} isGroup={kind !== 'dm'} />
        <h2>
          <span data-testid="older-info-name">{name}</span>
          {canManage && kind !== 'dm' && (
            <IconButton label="Naam badlo" icon={<EditIcon width={18} />} testId="older-rename" onTap={rename} />
          )}
        </h2>
        <p className={shared.soft13}>{kindLine(info)}</p>
        {kind !== 'dm' && <p className={shared.soft13}>{madeLine(info)}</p>}
      </div>
    </Card>
  )
})

/**
 * The switch is labelled "bell off", so on means muted. What it shows comes from the state and not
 * from a value of its own, and it is disabled while `muteBusy` holds.
 */
const Bell = observer(function Bell({ state }: { state: GroupDetailsState }) {
  const { muted, muteBusy } = state
  const Icon = muted ? BellOffIcon : BellIcon
  const mute = async (isOff: boolean) => {
    // A falsy result means the change didn't go through; then the error is the one thing said.
    if (!(await state.mute(isOff))) return snack('Nahi badla', { tone: 'error' })
    snack(isOff ? 'Ghanti band — is group ke message par awaaz nahi aayegi' : 'Ghanti chalu')
  }
  return (
    <Card>
      <SwitchRow
        icon={<Icon width={24} />}
        label="Ghanti band"
        sub={muted ? 'Message aayenge, par awaaz nahi' : 'Naye message par awaaz aayegi'}
        isOn={muted}
        disabled={muteBusy}
        testId="older-mute"
        onChange={mute}
      />
    </Card>
  )
})

const Members = observer(function Members({ info, state }: PartProps) {
  const app = useApp()
  // `name` is the group's here, which is why the rows below write `member.name`.
  const { id, name, kind, canManage, members } = info
  const add = async () => {
    // A sheet closed without a result leaves the state untouched.
    if (await open(newChatSheet, { addToGroupId: id, addToGroupName: name })) await state.edited()
  }
  const remove = async (member: ChatGroupMember) => {
    // Without a yes nothing is noted and nothing is said.
    if (!(await askRemove(app, id, member))) return
    await state.edited()
    snack(`${member.name} hata diya gaya`)
  }
  return (
    <Card>
      <div className={styles.members}>
        {kind === 'dm' ? 'Aap dono' : `${members.length} log is group me`}
        {canManage && kind !== 'dm' && (
          <Button
            kind="text"
            fontSize={14}
            label="Log jodo"
            icon={<AddPersonIcon />}
            testId="older-add-people"
            onTap={add}
          />
        )}
      </div>
      {members.map((member) => {
        // The remove button needs a manager, a group that is no direct chat, and a member other
        // than the user, who has the leave row for that. A source other than 'auto' is shown as
        // added by hand, and an empty name as a dash.
        const { userId, role, source, isMe } = member
        return (
          <Row
            key={userId}
            lead={<OlderAvatar id={userId} name={member.name} size={42} />}
            title={
              <>
                {member.name || '—'} {isMe && <span className={shared.soft13}>(aap)</span>}
              </>
            }
            sub={`${chatRoleName(role)} · ${source === 'auto' ? 'dukaan ke niyam se' : 'haath se joda gaya'}`}
            trail={
              canManage &&
              kind !== 'dm' &&
              !isMe && (
                <IconButton
                  label="Group se hatao"
                  icon={<RemovePersonIcon width={20} />}
                  tone="var(--ink-soft)"
                  testId={`older-remove-${userId}`}
                  onTap={() => remove(member)}
                />
              )
            }
          />
        )
      })}
    </Card>
  )
})
