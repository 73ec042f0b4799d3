/*
 * Shows one form for making a group and for changing one; the presence of a group id decides
 * which. PrivateGroupState holds the fields, the rights and the saving, and its workspace part
 * decides whether the sections for teamwork and shops appear. A successful save closes the screen
 * with the group's id, while going back drops what was typed and closes with nothing.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useBusy, useWhileOpen } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CountedField } from './CountedField.tsx'
import { GroupSection, SectionHead } from './GroupSection.tsx'
import { MembersSection } from './MembersSection.tsx'
import { PrivateGroupState } from './PrivateGroupState.ts'
import { ShopsSection } from './ShopsSection.tsx'
import { groupTexts } from './texts/index.ts'
import { WorkspaceSection } from './WorkspaceSection.tsx'

type Props = ScreenProps<{ groupId?: string }, string>

/** Makes a group by hand, or changes one. */
const PrivateGroup = observer(function PrivateGroup({ groupId, close }: Props) {
  const app = useApp()
  const t = useTexts(chatTexts)
  const own = useTexts(groupTexts)
  const { saveChanges } = useTexts(teamTexts)
  // Kept for the whole life of the screen, so what is typed survives each render. The group id is
  // read only here.
  const [state] = useState(() => new PrivateGroupState(app, groupId))
  useWhileOpen(state.start)
  useBusy(state.saving.busy)
  // Unlike one who is led elsewhere, he wants none of it any more.
  const [leave] = useState(() => () => {
    // Forgetting comes before closing, while the screen is still there.
    state.forget()
    close()
  })
  useBack(leave)
  const { workspace } = state
  // While a save runs, the name, workspace and shop fields are disabled and the page's back button
  // does nothing, so the form cannot drift from what is being sent.
  const { busy, error } = state.saving
  const save = async () => {
    // No id means that it was not saved: the screen stays open with everything typed, and any
    // error appears at the end of the form.
    const id = await state.save()
    if (id) close(id)
  }
  const isNew = groupId === undefined
  // Without the right to manage there is no foot at all. With it, the button is there but takes no
  // tap until the state allows saving.
  const foot = state.mayManage && (
    <PageFoot>
      <V2Button
        label={isNew ? own.createGroup : saveChanges}
        minHeight={54}
        busy={busy}
        testId="group-save"
        onTap={state.maySave ? save : undefined}
      />
    </PageFoot>
  )
  return (
    <V2Page
      work={state.work}
      title={isNew ? t.newGroup : own.editGroup}
      onBack={() => busy || leave()}
      bottom={foot}
      pad="12px 16px"
    >
      <GroupSection testId="group-section-details">
        {state.mayChooseType && <GroupType state={state} />}
        <CountedField
          label={own.groupName}
          value={state.name}
          disabled={busy}
          testId="v2-private-name"
          onChange={state.setName}
        />
        <p className={shared.soft14}>{workspace.isOn ? own.chooseTeamsWork : own.privateChatExplained}</p>
      </GroupSection>
      {workspace.isOn && (
        <>
          <WorkspaceSection workspace={workspace} disabled={busy} />
          <ShopsSection workspace={workspace} disabled={busy} />
        </>
      )}
      <MembersSection state={state} />
      <FormError text={error} testId="group-error" />
    </V2Page>
  )
})

export default PrivateGroup

/**
 * Switches between a private chat and an operational team. A switch only turns the workspace on or
 * off; its label, template and shops stay in the form, so going there and back loses nothing.
 * Picks during a save are ignored.
 */
const GroupType = observer(function GroupType({ state }: { state: PrivateGroupState }) {
  const t = useTexts(groupTexts)
  const { workspace, saving } = state
  return (
    <>
      <SectionHead title={t.groupType} />
      <Segment
        look="v2"
        testId="group-type"
        label={t.groupType}
        value={workspace.isOn ? 'operational' : 'private'}
        items={[
          { value: 'private', label: t.privateChat, testId: 'group-type-private' },
          { value: 'operational', label: t.operationalTeam, testId: 'group-type-operational' },
        ]}
        onPick={(kind) => saving.busy || workspace.turn(kind === 'operational')}
      />
    </>
  )
})
