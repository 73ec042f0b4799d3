/*
 * Shows the signed-in user's profile, lets the names and the address be edited, and opens the
 * screens for security, linked devices and deleting the account. The screen makes one ProfileState
 * and hands it to Head, Details and Form. Edit in Head swaps Details for Form, Form writes what is
 * typed into the state, and Cancel or a successful Save brings Details back. The tag line stands
 * apart from this: it comes from TagLineProvider and is chosen through pickTagLine, so neither
 * Save nor Cancel deals with it.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useState } from 'react'
import styles from '#classic/features/people/account/profile.module.css'
import { securityScreen } from '#classic/features/people/account/screens.ts'
import { linkedDevicesScreen } from '#classic/features/people/devices/screens.ts'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { deleteAccountScreen } from '#features/people/account/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { DeleteForeverIcon, DevicesIcon, OpenIcon, PeopleIcon, PersonIcon, ShieldIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { pickTagLine } from '#unopened/kit/home/pickTagLine.tsx'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'
import { TagLineConstants } from '#unopened/kit/home/tagLines.ts'
import { ProfileState } from './ProfileState.ts'

export default observer(function ProfileScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  // Made by the initialiser once per mount, so a new render keeps what has been typed. The address
  // saved here lives in it too, so a newly mounted screen begins without one.
  const [state] = useState(() => new ProfileState(app))
  return (
    <Page testId="profile" title="View Profile" onBack={close}>
      <div className={styles.page}>
        <Head state={state} />
        <Card pad={16}>
          <h2 className={styles.heading}>
            <PeopleIcon width={24} />
            Personal Details
          </h2>
          {state.isEditing ? <Form state={state} /> : <Details state={state} />}
        </Card>
        <EntryTile
          Icon={ShieldIcon}
          title="Security"
          sub="Password, 2FA, biometric"
          testId="profile-security"
          onTap={() => open(securityScreen)}
        />
        <EntryTile
          Icon={DevicesIcon}
          title="Linked Devices"
          sub="Manage your logged-in devices"
          testId="profile-devices"
          onTap={() => open(linkedDevicesScreen)}
        />
        <section className={styles.danger}>
          <h2>Danger Zone</h2>
          <p>Once you delete your account, there is no going back.</p>
          <CustomButton
            kind="outlined"
            danger
            icon={<DeleteForeverIcon />}
            label="Delete Account"
            testId="profile-delete"
            onTap={() => open(deleteAccountScreen)}
          />
        </section>
      </div>
    </Page>
  )
})

/** "salesman" is a "Sales Man" here. */
function roleOf(role = 'User'): string {
  // Looked up in lower case, so "Salesman" and "SALESMAN" both become "Sales Man". Any role meant
  // to read differently from its own spelling needs an entry here.
  const named = { salesman: 'Sales Man', assistant_manager: 'Assistant Manager' }[role.toLowerCase()]
  // Only the first letter is raised: "owner" becomes "Owner", while an underscore would stay. An
  // empty role stays empty, because the default "User" stands in only for undefined.
  return named ?? role.charAt(0).toUpperCase() + role.slice(1)
}

/**
 * Holds the buttons for the form below, outside its fieldset, so disabling the fieldset doesn't
 * reach them. That is why Cancel loses its handler while a save is running: the form can't be
 * closed before the answer has come.
 */
const Head = observer(function Head({ state }: { state: ProfileState }) {
  const app = useApp()
  // The name comes from here and not from the typed fields, so the heading doesn't follow the
  // typing and changes only once a save has written the server's names.
  const { user } = app.get(AuthProvider)
  const shop = app.get(ShopSelectionProvider).selectedShop?.name
  // state.save gives true only after success. Otherwise no message pops up, the form stays open
  // with its text, and FormError shows the reason held in state.saving.
  const save = async () => {
    if (await state.save()) SnackbarHelper.showSuccess('Profile updated successfully', 4000)
  }
  return (
    <section className={styles.head}>
      <span className={styles.picture} aria-hidden="true">
        <PersonIcon width={48} />
      </span>
      <p className={styles.name} data-testid="profile-name">{`Mr ${user?.firstName ?? ''} ${user?.lastName ?? ''}`}</p>
      <p className={styles.role}>{roleOf(user?.role)}</p>
      {shop && <p className={shared.soft14}>{shop}</p>}
      <div className={styles.buttons}>
        {state.isEditing ? (
          <>
            <FormError text={state.saving.error} testId="profile-error" />
            <SideBySide min={110}>
              <CustomButton
                kind="outlined"
                label="Cancel"
                testId="profile-cancel"
                onTap={state.saving.busy ? undefined : state.cancel}
              />
              <CustomButton label="Save" busy={state.saving.busy} testId="profile-save" onTap={save} />
            </SideBySide>
          </>
        ) : (
          <CustomButton label="Edit" testId="profile-edit" onTap={state.edit} />
        )}
      </div>
    </section>
  )
})

const Details = observer(function Details({ state }: { state: ProfileState }) {
  const app = useApp()
  const { user } = app.get(AuthProvider)
  const { tagLine } = app.get(TagLineProvider)
  // The colours go into the CSS variables --tone and --fill, which the style sheet can use; Form
  // does the same for its button.
  const { emoji, color, backgroundColor } = TagLineConstants.infoFor(tagLine)
  // Each label is also the React key and part of the test id, and the Tag Line row is recognised
  // by its label below. Labels must therefore stay unique, and renaming one changes more than the
  // text. The Tag Line value is empty because that row draws the emoji and the line itself.
  const rows = [
    ['Email', user?.email],
    ['Mobile', user?.phone],
    ['Shop Name', app.get(ShopSelectionProvider).selectedShop?.name],
    ['Tag Line', ''],
    ['Address', state.address],
  ] as const
  // A missing value and an empty one both show as "-", as the address does until one has been
  // saved on this screen.
  return (
    <dl className={styles.details}>
      {rows.map(([label, value]) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd data-testid={`profile-${label}`}>
            {label === 'Tag Line' ? (
              <span className={styles.line} style={{ '--tone': color, '--fill': backgroundColor } as CSSProperties}>
                {emoji} <b>{tagLine}</b>
              </span>
            ) : (
              value || '-'
            )}
          </dd>
        </div>
      ))}
    </dl>
  )
})

/**
 * Each field hands state.type just its own part, which leaves the other drafts as they are. The
 * address field edits typedAddress and not address, so Cancel leaves the saved one untouched, and
 * edit copies it in afresh the next time. Email and phone are shown for reading only and have no
 * handler.
 */
const Form = observer(function Form({ state }: { state: ProfileState }) {
  const app = useApp()
  const { user } = app.get(AuthProvider)
  const { tagLine } = app.get(TagLineProvider)
  const { emoji, color, backgroundColor } = TagLineConstants.infoFor(tagLine)
  // A disabled fieldset disables the inputs inside it, so the text can't change between sending
  // and the answer.
  return (
    <fieldset className={styles.form} disabled={state.saving.busy}>
      <CustomTextField
        label="First Name"
        hint="Enter"
        autoComplete="given-name"
        value={state.firstName}
        testId="profile-first"
        onChange={(firstName) => state.type({ firstName })}
      />
      <CustomTextField
        label="Last Name"
        hint="Enter"
        autoComplete="family-name"
        value={state.lastName}
        testId="profile-last"
        onChange={(lastName) => state.type({ lastName })}
      />
      <CustomTextField label="Email" disabled value={user?.email ?? ''} />
      <CustomTextField label="Phone" disabled value={user?.phone ?? ''} />
      <div>
        <b>Tag Line</b>
        <Tap
          className={styles.chosen}
          style={{ '--tone': color, '--fill': backgroundColor } as CSSProperties}
          aria-haspopup="dialog"
          testId="profile-tagline"
          onTap={() => pickTagLine(app, { title: 'Choose Your Tag Line', text: 'Pick a greeting that feels like you' })}
        >
          {emoji} <b>{tagLine}</b>
          <OpenIcon width={22} />
        </Tap>
      </div>
      <CustomTextField
        label="Address"
        hint="Enter"
        lines={3}
        value={state.typedAddress}
        testId="profile-address"
        onChange={(typedAddress) => state.type({ typedAddress })}
      />
    </fieldset>
  )
})
