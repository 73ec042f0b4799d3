import type { App } from '#core/App.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { Button } from '#kit/controls/Button.tsx'
import { BadgeIcon, CalendarIcon, CallIcon, DeleteIcon, EditIcon, MailIcon, ShopIcon } from '#kit/icons.ts'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { askToDelete, rightsOver } from './memberActions.tsx'
import { RoleTag, StatusTag, UserMark } from './UserMark.tsx'
import { createdText, displayName } from './userLook.ts'
import { showEditUser } from './userSheets.tsx'
import styles from './users.module.css'

export async function showUserDetails(app: App, user: UserItem) {
  const picked = await showSheet<'edit' | 'delete'>(
    (close) => <UserDetails user={user} rights={rightsOver(app, user)} onPick={close} />,
    { look: 'older', heights: [0.6, 0.92], testId: 'user-details' },
  )
  if (picked === 'edit') await showEditUser(user)
  if (picked === 'delete') await askToDelete(user)
}

interface Props {
  user: UserItem
  rights: ReturnType<typeof rightsOver>
  onPick: (what: 'edit' | 'delete') => void
}

function UserDetails({ user, rights, onPick }: Props) {
  const { email, phone, role, shopName, username } = user
  const facts = [
    [MailIcon, 'Email', email],
    [CallIcon, 'Phone', phone],
    [ShopIcon, 'Shop', role === 'salesman' ? shopName : undefined],
    [BadgeIcon, 'Username', username],
    [CalendarIcon, 'Created', createdText(user)],
  ] as const
  return (
    <div className={styles.fields}>
      <SheetHead title={displayName(user)} />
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
            value && (
              <Row
                key={label}
                line
                lead={<IconBox icon={<Icon width={20} height={20} aria-hidden="true" />} />}
                title={value}
                sub={label}
              />
            ),
        )}
      </div>
      {rights.mayEdit && (
        <SideBySide>
          <Button
            look="older"
            kind="outlined"
            icon={<EditIcon aria-hidden="true" />}
            label="Edit"
            testId="user-details-edit"
            onTap={() => onPick('edit')}
          />
          {rights.mayDelete && (
            <Button
              look="older"
              danger
              icon={<DeleteIcon aria-hidden="true" />}
              label="Delete"
              testId="user-details-delete"
              onTap={() => onPick('delete')}
            />
          )}
        </SideBySide>
      )}
    </div>
  )
}
