/*
 * Shows what is known of one member in a sheet, with buttons to edit or remove them where the
 * viewer has the right. The sheet itself changes nothing: a button closes it with a word, and
 * `showUserDetails` then opens the edit sheet or the delete question. So the follow-up starts once
 * the details sheet has given its result, not from within it.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { BadgeIcon, CalendarIcon, CallIcon, DeleteIcon, EditIcon, MailIcon, ShopIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { askToDelete, rightsOver } from './memberActions.tsx'
import { RoleTag, StatusTag, UserMark } from './UserMark.tsx'
import { createdText, memberName } from './userLook.ts'
import { showEditUser } from './userSheets.tsx'
import styles from './users.module.css'

export async function showUserDetails(app: App, user: UserItem) {
  // `close` is handed on as `onPick`, so one tap both shuts the sheet and settles this promise
  // with 'edit' or 'delete'. Any other way of closing matches neither branch below.
  const picked = await showSheet<'edit' | 'delete'>(
    (close) => <UserDetails user={user} rights={rightsOver(app, user)} onPick={close} />,
    { heights: [0.6, 0.92], testId: 'user-details' },
  )
  if (picked === 'edit') await showEditUser(user)
  if (picked === 'delete') await askToDelete(app, user)
}

interface Props {
  user: UserItem
  /**
   * Derived from `rightsOver`, so a right that is added there is known here without a second
   * declaration.
   */
  rights: ReturnType<typeof rightsOver>
  onPick: (what: 'edit' | 'delete') => void
}

function UserDetails({ user, rights, onPick }: Props) {
  const t = useTexts(peopleTexts)
  const common = useTexts(commonTexts)
  const older = useTexts(olderTexts)
  const { email, phone, role, shopName, username } = user
  // A row without a value is left out when the facts are drawn, so a member without a phone has no
  // phone row. The shop is blanked for everybody but a salesman. The creation date falls back to
  // the word for unknown, so its row stays even without a date.
  const facts = [
    [MailIcon, t.email, email],
    [CallIcon, t.phone, phone],
    [ShopIcon, common.shop, role === 'salesman' ? shopName : undefined],
    [BadgeIcon, t.username, username],
    [CalendarIcon, t.created, createdText(user) ?? older.unknown],
  ] as const
  // The remove button sits inside the `mayEdit` block: somebody who could be removed but not
  // edited would show no buttons at all.
  return (
    <div className={shared.stack14}>
      <SheetHead title={memberName(user)} />
      <div className={styles.who}>
        <UserMark user={user} />
        <span className={styles.tags}>
          <StatusTag isActive={user.isActive} />
          <RoleTag role={role} />
        </span>
      </div>
      <div>
        {facts.map(
          ([Icon, label, value]) =>
            value && <Row key={label} line lead={<IconBox icon={<Icon width={20} />} />} title={value} sub={label} />,
        )}
      </div>
      {rights.mayEdit && (
        <SideBySide>
          <CustomButton
            kind="outlined"
            icon={<EditIcon />}
            label={common.editDetails}
            testId="user-details-edit"
            onTap={() => onPick('edit')}
          />
          {rights.mayDelete && (
            <CustomButton
              danger
              icon={<DeleteIcon />}
              label={t.remove}
              testId="user-details-delete"
              onTap={() => onPick('delete')}
            />
          )}
        </SideBySide>
      )}
    </div>
  )
}
