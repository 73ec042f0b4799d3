/*
 * Shows the signed-in user's name and role, and his phone number and email where he has them. If
 * the feature `account_delete` is on, a row below leads to the end of the account. The row only
 * closes the sheet with a result; the screen for deleting opens after that, once the sheet has
 * given its answer.
 */
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { deleteAccountScreen } from '#features/people/account/screens.ts'
import { CallIcon, MailIcon, RemovePersonIcon } from '#kit/icons.ts'
import { SettingEntryRow } from '#kit/layout/SettingEntryRow.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { open } from '#kit/stack/open.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import styles from './sheets.module.css'

/** Who is signed in on this phone, and from here the end of his account. */
export async function openProfileSheet(app: App): Promise<void> {
  // Read once, before the sheet opens: the sheet goes on showing this user while it is open.
  // Without a user only its title appears.
  const { user } = app.get(AuthProvider)
  const bhasha = app.get(Bhasha)
  // Counts only together with a user, as the row sits inside his part of the sheet.
  const mayEnd = app.get(AppConfig).feature('account_delete')
  const chosen = await showSheet<'khata-mitao'>((close) => (
    <>
      <SheetHead title={bhasha.configText('settings.profile')} />
      {user && (
        <>
          <p className={styles.name}>{userDisplayName(user)}</p>
          <p className={styles.role}>{roleLabel(bhasha, user.role)}</p>
          {user.phone && (
            <p className={styles.contact}>
              <CallIcon /> {user.phone}
            </p>
          )}
          {user.email && (
            <p className={styles.contact}>
              <MailIcon /> {user.email}
            </p>
          )}
          {mayEnd && (
            <>
              <hr className={styles.line} />
              <SettingEntryRow
                laal
                id="khata-mitao"
                kunji="v2-profile-khata-mitao"
                icon={<RemovePersonIcon />}
                label={bhasha.configText('account.delete.title')}
                onPick={close}
              />
            </>
          )}
        </>
      )}
    </>
  ))
  // The sheet has a single possible result, so it is enough to ask whether there is one. Closed
  // without a pick, it leads nowhere.
  if (chosen) await open(deleteAccountScreen)
}
