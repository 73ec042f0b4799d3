import { changeMember, removeMember } from '#classic/data/people/team/memberSaves.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { sayNotDone } from '#classic/kit/forms/sayNotDone.ts'
import { chooseAct } from '#classic/kit/stack/chooseAct.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { mayChangeMember, mayRemoveMember } from '#data/people/team/teamRules.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { BlockIcon, CheckCircleIcon, DeleteIcon, EditIcon, WalletIcon } from '#kit/icons.ts'
import { showSetBalance } from './SetBalanceSheet.tsx'
import { displayName } from './userLook.ts'
import { showEditUser } from './userSheets.tsx'

const SHOWN_MS = 4000

/** What whoever is signed in may do with somebody. */
export function rightsOver(app: App, user: UserItem) {
  const auth = app.get(AuthProvider)
  const viewer = auth.user ?? {}
  const mayEdit = mayChangeMember(user, viewer)
  return { mayEdit, mayDelete: mayRemoveMember(user, viewer), maySetBalance: mayEdit && auth.may('setBalances') }
}

const icon = (Icon: typeof EditIcon, color?: string) => (
  <Icon width={22} height={22} style={{ color }} aria-hidden="true" />
)

export async function showMemberMenu(app: App, user: UserItem) {
  const { mayDelete, maySetBalance } = rightsOver(app, user)
  const { isActive } = user
  const picked = await chooseAct(app, 'toggle', {
    as: 'sheet',
    title: displayName(user),
    options: [
      { value: 'edit' as const, label: 'Edit', icon: icon(EditIcon), testId: 'user-menu-edit' },
      {
        value: 'toggle' as const,
        label: isActive ? 'Deactivate' : 'Activate',
        icon: icon(isActive ? BlockIcon : CheckCircleIcon),
        testId: 'user-menu-toggle',
      },
      ...(mayDelete
        ? [
            {
              value: 'delete' as const,
              label: 'Delete',
              icon: icon(DeleteIcon, 'var(--red-live)'),
              testId: 'user-menu-delete',
            },
          ]
        : []),
      ...(maySetBalance
        ? [
            {
              value: 'balance' as const,
              label: 'Set Cash Balance',
              icon: icon(WalletIcon, 'var(--purple)'),
              testId: 'user-menu-balance',
            },
          ]
        : []),
    ],
  })
  if (picked === 'edit') await showEditUser(user)
  if (picked === 'toggle') await toggle(app, user)
  if (picked === 'delete') await askToDelete(user)
  if (picked === 'balance') await showSetBalance(user)
}

async function toggle(app: App, { id, isActive }: UserItem) {
  const saving = new SureSave(app, undefined)
  const end = await changeMember(app, saving, id, { isActive: !isActive })
  if (end === 'saved') {
    SnackbarHelper.showSuccess(`User ${isActive ? 'deactivated' : 'activated'} successfully`)
  } else {
    sayNotDone(app, saving, 'Failed to update user status')
  }
}

export async function askToDelete(user: UserItem) {
  const isDeleted = await askSure({
    as: 'sheet',
    icon: icon(DeleteIcon, 'var(--red-live)'),
    title: 'Delete User',
    text: `Are you sure you want to delete ${displayName(user)}?`,
    about: <p style={{ color: 'var(--red-deep)' }}>This action cannot be undone.</p>,
    yes: 'Delete User',
    no: 'Cancel',
    danger: true,
    testId: 'user-delete',
    save: (saving, _, app) => removeMember(app, saving, user.id),
  })
  if (isDeleted) SnackbarHelper.showSuccess('User deleted successfully', SHOWN_MS)
}
