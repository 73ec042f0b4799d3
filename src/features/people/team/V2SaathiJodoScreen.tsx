/*
 * Collects name, phone, role and shops for a new team member and sends them through one
 * `AddMemberState`. The outcome of `state.add()` steers the rest: a plain success closes the
 * screen, a number with an account leads through the identity sheet first, and anything else keeps
 * the screen open with the error in its foot. The screen answers `true` only after somebody has
 * joined, so the opener knows when to load the team again.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { PickGroup } from '#kit/controls/PickGroup.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { MemberShops } from '#kit/people/MemberShops.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useBack, useBusy, useWhileOpen } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AddMemberState } from './AddMemberState.ts'
import { identityJoinSheet } from './doors.ts'
import styles from './team.module.css'
import { teamScreenTexts } from './texts/index.ts'

const LONG_MS = 6000

type Props = ScreenProps<object, true>

const SHOP_IDS = { one: 'v2-saathi-dukan-', many: 'v2-saathi-dukanein-' }

/** Adds somebody to the team. */
const AddMember = observer(function AddMember({ close }: Props) {
  const app = useApp()
  const t = useTexts(teamTexts)
  const { name: nameLabel, phoneNumber } = useTexts(shopTexts)
  const [state] = useState(() => new AddMemberState(app))
  // `start()` returns the function that ends the visit, and the arrow passes it on to the hook.
  // Braces without a `return` would lose it.
  useWhileOpen(() => state.start())
  const { form } = state
  const { busy, error } = state.adding
  useBusy(busy)
  // Unlike one who is led elsewhere, he wants none of it any more.
  const [leave] = useState(() => () => {
    // Forgetting comes first, so that what was typed doesn't greet the next opening. Just ending
    // the visit would keep it.
    state.forget()
    close()
  })
  useBack(leave)
  // Built from the split words, so stray spaces don't show, and a blank name gives '' and hides
  // the hint below the shops.
  const name = form.words.join(' ')

  const add = async () => {
    // Read before the first wait: `request` follows the form, while the summary, the sheet and the
    // later join must all speak of the same person.
    const { request } = state
    const result = await state.add()
    if (result === 'hasAccount') {
      const onVerified = (idToken: string, makeDefault: boolean) => state.join(request, idToken, makeDefault)
      // The join itself runs inside the sheet through `onVerified`. If the sheet closes without
      // `true`, nobody was added, and this screen stays as it was filled in.
      if (!(await open(identityJoinSheet, { request, summary: state.summaryOf(request), onVerified }))) return
      snack(t.staffAdded, { tone: 'success' })
    } else if (result === 'added') {
      // Without the second line nobody would know how he gets in.
      snack(`${t.addedToTeam(name)}\n${t.willSignInWithOtp(name)}`, { tone: 'success', ms: LONG_MS })
    } else {
      // `add()` gave no result. Its reason is in `state.adding.error`, which the foot shows, so no
      // snack is needed.
      return
    }
    // Reached from both kinds of success, after the snack has been raised.
    close(true)
  }

  const foot = (
    <PageFoot>
      <FormError text={error} testId="v2-saathi-galti" />
      <V2Button label={t.addStaff} minHeight={54} busy={busy} testId="v2-saathi-bhejo" onTap={add} />
    </PageFoot>
  )
  // `busy ||` swallows a tap on the page's back control while the request runs, so the form isn't
  // forgotten under it.
  return (
    <V2Page work={state.work} title={t.addStaff} onBack={() => busy || leave()} bottom={foot} pad="16px">
      <V2Field
        label={nameLabel}
        value={form.name}
        disabled={busy}
        autoCapitalize="words"
        testId="v2-saathi-naam"
        onChange={form.setName}
      />
      <div className={styles.next}>
        <V2Field
          label={phoneNumber}
          value={state.phone}
          disabled={busy}
          keyboard="tel"
          enterKey="done"
          testId="v2-saathi-phone"
          onChange={state.setPhone}
        />
      </div>
      <PickGroup label={t.role}>
        {state.roles.map((role) => (
          <RoleLine key={role} role={role} state={state} />
        ))}
      </PickGroup>
      <MemberShops form={form} disabled={busy} testIds={SHOP_IDS} />
      {name && <V2FormHint text={t.willSignInWithOtp(name)} />}
    </V2Page>
  )
})

export default AddMember

const RoleLine = observer(function RoleLine({ role, state }: { role: string; state: AddMemberState }) {
  const { takesCash, approvesAndCloses } = useTexts(teamTexts)
  const { sendsSheets, seesMoney, doesAll } = useTexts(teamScreenTexts)
  // Typed by plain string because roles arrive as strings: one without an entry gets `undefined`
  // as its second line and can still be picked.
  const explained: Readonly<Record<string, string>> = {
    salesman: sendsSheets,
    executive: takesCash,
    assistant_manager: seesMoney,
    manager: approvesAndCloses,
    admin: doesAll,
  }
  return (
    <PickLine
      group="role"
      title={roleLabel(useApp().get(Bhasha), role)}
      sub={explained[role]}
      isPicked={state.form.role === role}
      disabled={state.adding.busy}
      testId={`v2-saathi-role-${role}`}
      onPick={() => state.form.setRole(role)}
    />
  )
})
