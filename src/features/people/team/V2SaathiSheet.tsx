/*
 * Shows one team member and, where the signed-in user may change him, lets his name, role and
 * shops be edited, his access switched and his membership ended. A single `MemberState` is shared
 * by the fields, which only alter its form, and by the actions, which send something. Save, switch
 * and remove run through the same `change`, so one of them being busy locks the rest and they
 * share one error line. A success closes the sheet with a snack, while a failure leaves it open
 * with what was typed.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { PickGroup } from '#kit/controls/PickGroup.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BlockIcon, CheckIcon, RemovePersonIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { BvNote } from '#kit/layout/FormText.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { MemberShops } from '#kit/people/MemberShops.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useBusy, useLayerWork } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { MemberTag } from './MemberCard.tsx'
import { MemberState } from './MemberState.ts'
import styles from './V2SaathiSheet.module.css'

type Props = ScreenProps<{ member: UserItem }>

/**
 * Both prefixes are alike, so a test finds a shop by the same id whether one or several may be
 * chosen.
 */
const SHOP_IDS = { one: 'v2-sheet-dukan-', many: 'v2-sheet-dukan-' }

const Member = observer(function Member({ member, close }: Props) {
  const app = useApp()
  // Made once from the member at opening. The list may load again behind the sheet without
  // resetting what is being typed.
  const [state] = useState(() => new MemberState(app, member))
  useBusy(state.change.busy)
  useLayerWork(state.work)
  return (
    <div data-look="v2">
      <SheetHead title={state.name} titleTestId="v2-sheet-naam-sheershak" beside={<MemberTag user={member} />} />
      {state.mayChange ? (
        <>
          <MemberFields state={state} />
          <MemberActions state={state} close={close} />
        </>
      ) : (
        <BvNote kind="soft" text={state.note} testId="v2-sheet-nahi-badal-sakte" />
      )}
    </div>
  )
})

export default Member

/**
 * Nothing here is sent. The edits gather in `state.form` until the save button takes them. The
 * role taps get no handler during a request, which does for them what `disabled` does for the name
 * and the shops.
 */
const MemberFields = observer(function MemberFields({ state }: { state: MemberState }) {
  const bhasha = useApp().get(Bhasha)
  const { form, change } = state
  return (
    <>
      <V2Field
        label={useTexts(shopTexts).name}
        value={form.name}
        disabled={change.busy}
        autoCapitalize="words"
        testId="v2-sheet-naam"
        onChange={form.setName}
      />
      <PickGroup label={useTexts(teamTexts).role}>
        <div className={styles.roles}>
          {state.roles.map((role) => (
            <Tap
              key={role}
              className={styles.role}
              aria-pressed={form.role === role}
              testId={`v2-sheet-role-${role}`}
              onTap={change.busy ? undefined : () => form.setRole(role)}
            >
              {roleLabel(bhasha, role)}
            </Tap>
          ))}
        </div>
      </PickGroup>
      <MemberShops form={form} disabled={change.busy} testIds={SHOP_IDS} />
    </>
  )
})

/**
 * Saving goes straight to the server, while switching and removing ask first. All three end in
 * `finish`, so they report success in the same way.
 */
const MemberActions = observer(function MemberActions({ state, close }: { state: MemberState; close: () => void }) {
  const t = useTexts(teamTexts)
  const { name, member, changes, mayRemove } = state
  const { busy, error } = state.change

  // The work resolves to the sentence for the snack, such as '«Zoya» updated', or to `undefined`
  // when it failed. In that case the sheet must stay open, since the reason is shown in it through
  // `state.change.error`.
  const finish = async (work: Promise<string | undefined>) => {
    const said = await work
    if (!said) return
    snack(said, { tone: 'success' })
    close()
  }
  // The title is also the label of the yes button, so the user confirms with the very words he
  // tapped.
  const ask = (title: string, question: string, danger: boolean) =>
    confirm({
      title,
      text: <span data-testid="v2-sheet-puchho">{question}</span>,
      yes: title,
      danger,
      yesTestId: 'v2-sheet-puchho-haan',
      noTestId: 'v2-sheet-puchho-nahi',
    })
  const switchIt = async () => {
    // Read once before the question, so that title, question and danger mark agree even if the
    // member changes while the dialog is open. Only switching off counts as dangerous.
    const { isActive } = member
    const question = isActive ? t.askDeactivate(name) : t.askActivate(name)
    // `state.switch()` stands inside the branch because calling it starts the request; a no must
    // leave it uncalled.
    if (await ask(isActive ? t.deactivate : t.activateAgain, question, isActive)) await finish(state.switch())
  }
  const remove = async () => {
    if (await ask(t.removeFromTeam, t.askRemove(name), true)) await finish(state.remove())
  }

  // `changes` is `undefined` while the form equals the member, and then the save button has no
  // handler. The switch and remove buttons drop theirs while a request runs.
  return (
    <div className={styles.actions}>
      <FormError text={error} testId="v2-sheet-galti" />
      <V2Button
        label={t.saveChanges}
        minHeight={54}
        busy={busy}
        testId="v2-sheet-sahejo"
        onTap={changes && (() => finish(state.save()))}
      />
      <hr className={styles.line} />
      <V2Button
        outlined
        label={member.isActive ? t.deactivate : t.activateAgain}
        icon={member.isActive ? <BlockIcon /> : <CheckIcon />}
        testId={member.isActive ? 'v2-sheet-band' : 'v2-sheet-chalu'}
        onTap={busy ? undefined : switchIt}
      />
      {mayRemove && (
        <Tap className={styles.remove} testId="v2-sheet-hatao" onTap={busy ? undefined : remove}>
          <RemovePersonIcon width={20} />
          {t.removeFromTeam}
        </Tap>
      )}
    </div>
  )
})
