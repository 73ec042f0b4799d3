/*
 * Shows a group's picture, name, purpose and members, with a switch for its notifications and a
 * way to edit it. One GroupDetailsState is shared by the page and its cards: it is loaded on
 * opening and by pulling to refresh, and the parts render again as it fills. Head and purpose
 * stand outside the loading view, so they don't wait for the details. Closing reports whether
 * anything was changed.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { BellOffIcon, EditIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { GroupDetailsInput } from './doors.ts'
import { GroupDetailsState } from './GroupDetailsState.ts'
import { GroupPicture } from './GroupPicture.tsx'
import styles from './groups.module.css'
import { isPrivateGroup } from './isPrivateGroup.ts'
import { MembersCard } from './MembersCard.tsx'
import { PurposeCard } from './PurposeCard.tsx'
import { privateGroupScreen } from './screens.ts'
import { groupTexts } from './texts/index.ts'

type Props = ScreenProps<GroupDetailsInput, boolean>

/** Who belongs to a group, what it is for, and how it looks. */
const GroupDetails = observer(function GroupDetails({ group, title, onMessage, close }: Props) {
  const app = useApp()
  const t = useTexts(groupTexts)
  const { memberCount } = useTexts(groupTexts)
  // Lives as long as the screen. Another group needs a new mount, since later props are not read
  // into it.
  const [state] = useState(() => new GroupDetailsState(app, group, title))
  // The void matters: React takes what an effect returns for its cleanup, and a promise is none.
  useEffect(() => void state.load(), [state])
  // Also by the phone's own gesture: the opener has to hear what was changed.
  const leave = () => close(state.changed)
  useBack(leave)
  const { info } = state
  // Until the details are there, the workspace label has to do. Empty parts are dropped before
  // joining, so a group without a shop name shows its member count alone, with no dot before it.
  const shown = info ? [info.shopName, memberCount(info.members.length)] : [group.workspace?.label]
  return (
    <V2Page title={t.groupDetails} onBack={leave} pad="16px" testId="v2-group-details" onRefresh={state.load}>
      <div className={styles.who}>
        <GroupPicture details={state} />
        <h2 className={styles.name}>{state.title}</h2>
        <p className={shared.soft14} data-testid="v2-group-details-sub">
          {shown.filter(Boolean).join(' · ')}
        </p>
      </div>
      <PurposeCard profile={state.profile} />
      <LoadView of={state.details} failed={t.groupDetailsDidNotLoad} retryTestId="v2-group-details-retry">
        {() => (
          <>
            <MembersCard state={state} onMessage={group.kind === 'dm' ? undefined : onMessage} />
            <Settings state={state} />
          </>
        )}
      </LoadView>
    </V2Page>
  )
})

export default GroupDetails

/**
 * Rendered only inside the loading view, once the details are there. The edit row appears for
 * private groups alone.
 */
const Settings = observer(function Settings({ state }: { state: GroupDetailsState }) {
  const t = useTexts(groupTexts)
  const { muteNotChanged } = useTexts(groupTexts)
  const mute = async (muted: boolean) => {
    // The state answers whether it worked instead of throwing, so a failure is told here.
    if (!(await state.mute(muted))) snack(muteNotChanged, { tone: 'error' })
  }
  const edit = async () => {
    // Waits until the edit screen has closed. Its answer is not looked at, since closing without
    // an id does not prove that nothing was saved.
    await open(privateGroupScreen, { groupId: state.group.id })
    // Its name may be saved, and its members not.
    if (state.isCurrent) await state.edited()
  }
  return (
    <Card look="v2" gap="0 0 12px">
      <SwitchRow
        icon={<BellOffIcon width={22} />}
        label={t.muteNotifications}
        isOn={state.muted}
        disabled={state.muteBusy}
        testId="v2-group-details-mute"
        onChange={mute}
      />
      {isPrivateGroup(state.info) && (
        <Row lead={<EditIcon width={22} />} title={t.editGroup} chevron testId="v2-group-details-edit" onTap={edit} />
      )}
    </Card>
  )
})
