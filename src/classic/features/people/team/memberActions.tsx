/*
 * Works out what the signed-in user may do with a member and carries out what is picked. The
 * list's cards, the menu and the details sheet take their rights from `rightsOver`, so they agree
 * on what to offer. The menu hands the picked act to the edit sheet, the switch, the delete
 * question or the balance sheet, and the details sheet uses the same delete question. Switching
 * and deleting each save through a SureSave and report success in a snackbar.
 */
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { sayNotDone } from '#classic/kit/forms/sayNotDone.ts'
import { chooseAct } from '#classic/kit/stack/chooseAct.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { changeMember, removeFromTeam } from '#data/people/team/memberSaves.ts'
import { mayChangeMember, mayRemoveMember } from '#data/people/team/teamRules.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { BlockIcon, CheckCircleIcon, DeleteIcon, EditIcon, WalletIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { peopleTexts } from '../texts/index.ts'
import { showSetBalance } from './SetBalanceSheet.tsx'
import { memberName } from './userLook.ts'
import { showEditUser } from './userSheets.tsx'

const SHOWN_MS = 4000

/** What whoever is signed in may do with somebody. */
export function rightsOver(app: App, user: UserItem) {
  const auth = app.get(AuthProvider)
  // With nobody signed in, the rules get an empty viewer instead of undefined and decide that case
  // themselves.
  const viewer = auth.user ?? {}
  const mayEdit = mayChangeMember(user, viewer)
  // Setting a balance takes two things: the right to edit this member and the general
  // 'setBalances' right. `mayDelete` follows its own rule and isn't tied to `mayEdit` here, but
  // both callers offer deletion only where editing is allowed.
  return { mayEdit, mayDelete: mayRemoveMember(user, viewer), maySetBalance: mayEdit && auth.may('setBalances') }
}

/**
 * Without a colour the style holds undefined, which React leaves out.
 */
const icon = (Icon: typeof EditIcon, color?: string) => <Icon width={22} style={{ color }} />

/**
 * Expects a member whom the viewer may edit, because only deletion and the balance are checked in
 * here.
 */
export async function showMemberMenu(app: App, user: UserItem) {
  const t = app.get(Bhasha).of(peopleTexts)
  const common = app.get(Bhasha).of(commonTexts)
  const { mayDelete, maySetBalance } = rightsOver(app, user)
  const { isActive } = user
  // The last two options are spread in as a list of one or none, so an act that isn't allowed is
  // absent and not merely disabled. The `as const` values give `picked` its exact words, which the
  // branches below compare with.
  const picked = await chooseAct(app, 'toggle', {
    as: 'sheet',
    title: memberName(user),
    options: [
      { value: 'edit' as const, label: common.editDetails, icon: icon(EditIcon), testId: 'user-menu-edit' },
      {
        value: 'toggle' as const,
        label: isActive ? t.deactivate : t.activate,
        icon: icon(isActive ? BlockIcon : CheckCircleIcon),
        testId: 'user-menu-toggle',
      },
      ...(mayDelete
        ? [
            {
              value: 'delete' as const,
              label: t.remove,
              icon: icon(DeleteIcon, 'var(--red-live)'),
              testId: 'user-menu-delete',
            },
          ]
        : []),
      ...(maySetBalance
        ? [
            {
              value: 'balance' as const,
              label: t.setBalance,
              icon: icon(WalletIcon, 'var(--purple)'),
              testId: 'user-menu-balance',
            },
          ]
        : []),
    ],
  })
  // Closing the menu without a choice matches no branch, so nothing is changed.
  if (picked === 'edit') await showEditUser(user)
  if (picked === 'toggle') await toggle(app, user)
  if (picked === 'delete') await askToDelete(app, user)
  if (picked === 'balance') await showSetBalance({ id: user.id, name: memberName(user) })
}

async function toggle(app: App, user: UserItem) {
  // Read before the save, so the message fits the change that was asked for even if `user` is
  // altered meanwhile. From true, the request carries false and the message is `userDeactivated`.
  const { isActive } = user
  const t = app.get(Bhasha).of(peopleTexts)
  const saving = new SureSave(app)
  const end = await changeMember(app, saving, user, { isActive: !isActive })
  if (end === 'saved') {
    SnackbarHelper.showSuccess(isActive ? t.userDeactivated : t.userActivated)
  } else {
    // Every end but 'saved' lands here, so nothing doubtful is announced as done. It needs the
    // very `saving` that `changeMember` used, as that one carries this attempt.
    sayNotDone(app, saving, t.statusNotUpdated)
  }
}

/**
 * The removal runs inside the question through `save`, so there is no separate delete step after
 * it. The success note depends on what `askSure` resolves to.
 */
export async function askToDelete(app: App, user: UserItem) {
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(peopleTexts)
  const isDeleted = await askSure({
    as: 'sheet',
    icon: icon(DeleteIcon, 'var(--red-live)'),
    title: t.deleteUser,
    text: t.askDeleteUser(memberName(user)),
    about: <p style={{ color: 'var(--red-deep)' }}>{bhasha.of(olderTexts).cannotBeUndone}</p>,
    yes: t.deleteUser,
    danger: true,
    testId: 'user-delete',
    // The sheet supplies the `saving` and the app, and this `app` shadows the outer one. Only the
    // member's id goes into the removal.
    save: (saving, _, app) => removeFromTeam(app, saving, user.id),
  })
  if (isDeleted) SnackbarHelper.showSuccess(t.userDeleted, SHOWN_MS)
}
