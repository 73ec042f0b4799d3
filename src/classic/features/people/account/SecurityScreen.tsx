/*
 * Lets a person choose a new password and, further down, leads to the list of signed-in devices
 * and shows options and advice as text. The three password fields are drawn from one table and
 * share a single PasswordState, which holds what is typed, the field errors and the running
 * request. Typing goes into that state, and both the button and a field's own submit lead to the
 * same function. After a success the state empties itself, so what is left to the screen is the
 * message.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { myDevicesScreen } from '#classic/features/people/devices/screens.ts'
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { PrimaryButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  BadgeIcon,
  CheckIcon,
  ClockIcon,
  DevicesIcon,
  HiddenIcon,
  LockIcon,
  ShieldIcon,
  VisibleIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { Row } from '#kit/layout/Row.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { type PasswordField, PasswordState } from './PasswordState.ts'
import styles from './profile.module.css'

/**
 * The order here is the order on the page. `name` picks the entry in both `typed` and `errors` of
 * PasswordState and ends up in the test id: 'next' gives "password-next". `label` is a key of the
 * texts, not the text itself; `as const` keeps it literal so that `t[field.label]` type-checks,
 * while `satisfies` refuses a name that PasswordState doesn't have. The `autoComplete` values let
 * a password manager fill in the old password and offer a fresh one for the other two.
 */
const FIELDS = [
  { name: 'current', label: 'currentPassword', autoComplete: 'current-password' },
  { name: 'next', label: 'newPassword', autoComplete: 'new-password' },
  { name: 'again', label: 'repeatPassword', autoComplete: 'new-password' },
] as const satisfies readonly { name: PasswordField; label: string; autoComplete: string }[]

/**
 * Icon, title key and text key. These cards take no tap and carry the same "not active" tag
 * whatever the account's settings are. The title key is also the React key, so it must not occur
 * twice.
 */
const OPTIONS = [
  [BadgeIcon, 'biometric', 'biometricExplained'],
  [ShieldIcon, 'twoFactor', 'twoFactorExplained'],
  [ClockIcon, 'autoLogout', 'autoLogoutExplained'],
] as const

/**
 * A key added here adds a line of advice and no check. The length limit that is enforced stands in
 * PasswordState, so a change there needs the text of `ruleLength` to follow.
 */
const GOOD = ['ruleLength', 'ruleLetters', 'ruleNumbers', 'ruleSigns'] as const

export default observer(function SecurityScreen({ close }: ScreenProps<object>) {
  const t = useTexts(peopleTexts)
  const app = useApp()
  // Made by an initialiser, so one state lives as long as the screen is mounted: typed text
  // survives re-renders and is gone when the screen closes.
  const [state] = useState(() => new PasswordState(app))
  // `state.change()` gives true or undefined. Undefined needs no answer here, because the reason
  // already stands under a field or in the FormError above the button.
  const change = async () => {
    if (await state.change()) SnackbarHelper.showSuccess(t.passwordChanged, 4000)
  }
  return (
    <Page testId="security" title={t.security} onBack={close}>
      <div className={styles.security}>
        <HomeSectionHeader title={t.changePassword} />
        {/* A phone's own store of passwords looks for a form. */}
        <form onSubmit={(event) => event.preventDefault()}>
          {FIELDS.map((field) => (
            <Password key={field.name} state={state} onSubmit={change} {...field} label={t[field.label]} />
          ))}
          <FormError text={state.changing.error} testId="password-error" />
          <PrimaryButton
            icon={<CheckIcon />}
            label={t.changePassword}
            busy={state.changing.busy}
            testId="password-change"
            onTap={change}
          />
        </form>
        <HomeSectionHeader title={t.deviceManagement} />
        <EntryTile
          Icon={DevicesIcon}
          title={t.myDevices}
          sub={t.manageDevices}
          testId="security-devices"
          onTap={() => open(myDevicesScreen)}
        />
        <HomeSectionHeader title={t.securityOptions} />
        {OPTIONS.map(([Icon, title, text]) => (
          <Card key={title} pad={12}>
            <Row
              inCard
              lead={<IconBox icon={<Icon width={20} />} />}
              title={t[title]}
              sub={[t[text], <Tag key="tag" label={t.notActive} ink="var(--ink-soft)" fill="var(--container)" />]}
            />
          </Card>
        ))}
        <HomeSectionHeader title={t.passwordRules} />
        <ul className={styles.rules}>
          {GOOD.map((rule) => (
            <li key={rule}>
              <CheckIcon width={18} />
              {t[rule]}
            </li>
          ))}
        </ul>
      </div>
    </Page>
  )
})

/**
 * `label` is the translated text here, unlike the key of the same name in the table.
 */
interface PasswordProps {
  state: PasswordState
  name: PasswordField
  label: string
  autoComplete: string
  /**
   * Gets the screen's async function; nobody waits for its promise.
   */
  onSubmit: () => void
}

/**
 * Observes the state itself, since one field's error can hang on another field: after a first try,
 * changing `next` to 'abcdefgh' while `again` holds 'abcdefgH' puts the error under `again`.
 * Fields are locked during the request because `change()` has already taken its copy of the text,
 * and a success would wipe whatever was typed meanwhile.
 */
const Password = observer(function Password({ state, name, label, autoComplete, onSubmit }: PasswordProps) {
  const t = useTexts(peopleTexts)
  // Kept per field, so showing one password leaves the others hidden. It isn't part of
  // PasswordState, so emptying the fields doesn't reset it.
  const [isHidden, hide] = useState(true)
  // The icon stands for what a tap will do, not for how the field is now, in step with the
  // button's label.
  const Eye = isHidden ? VisibleIcon : HiddenIcon
  return (
    <CustomTextField
      label={label}
      icon={<LockIcon />}
      password={isHidden}
      autoComplete={autoComplete}
      disabled={state.changing.busy}
      value={state.typed[name]}
      error={state.errors[name]}
      testId={`password-${name}`}
      trailing={
        <IconButton
          label={isHidden ? t.showField(label) : t.hideField(label)}
          icon={<Eye width={22} />}
          onTap={() => hide(!isHidden)}
        />
      }
      onChange={(text) => state.type(name, text)}
      onSubmit={onSubmit}
    />
  )
})
