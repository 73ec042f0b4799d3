/*
 * Draws the team list: a search field, role chips, the counts and one card for each member that
 * the filter lets through. UserManagementProvider holds the loaded list, the search word and the
 * role filter, so the parts share their state through it and not through props. Typing and picking
 * a chip write into the provider, and `filteredUsers` comes back from it into the next render.
 * From a card the way leads to the details sheet or to the action menu, which do their own saving.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { RowCard } from '#classic/kit/layout/RowCard.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { countUsers } from '#data/people/team/UserStats.ts'
import { FilterChipRow } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import {
  AddPersonIcon,
  CancelledIcon,
  CheckCircleIcon,
  MoreIcon,
  PeopleIcon,
  RefreshIcon,
  ShopIcon,
} from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { EmptyStateWidget } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { rightsOver, showMemberMenu } from './memberActions.tsx'
import { showUserDetails } from './showUserDetails.tsx'
import { RoleTag, StatusTag, UserMark } from './UserMark.tsx'
import { memberName } from './userLook.ts'
import { showAddUser } from './userSheets.tsx'
import styles from './users.module.css'

/**
 * Milliseconds that the search field has to rest before its word goes to the provider.
 */
const PAUSE_MS = 500

/**
 * Reads `filteredUsers` and `roleFilter` while rendering, so it has to stay an observer: a plain
 * component would not redraw when a search word or a picked role changes them.
 */
export default observer(function UserManagementScreen({ close }: ScreenProps<object>) {
  const t = useTexts(peopleTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const team = app.get(UserManagementProvider)
  // `void` drops the promise, because React takes whatever an effect returns for its cleanup
  // function.
  useEffect(() => void team.loadTeam(), [team])
  const { filteredUsers, roleFilter } = team
  // The first word of a pair becomes both the chip's value and the end of its test id, so 'admin'
  // gives `users-admin`. It is also what `setRoleFilter` is meant to receive. The defaults in the
  // destructuring serve the type checker, as every pair here is full.
  const roles = [
    ['all', common.all],
    ['admin', t.admins],
    ['manager', t.managers],
    ['executive', t.executives],
    ['salesman', t.salesmen],
    ['assistant_manager', t.assistants],
  ].map(([value = '', label = '']) => ({ value, label, testId: `users-${value}` }))
  // `loadTeam` is passed as a bare function, here and to `onRefresh`, so it must not depend on
  // being called as a method of `team`. The same holds for `setRoleFilter`.
  const refresh = (
    <IconButton label={common.refresh} icon={<RefreshIcon width={24} />} testId="users-refresh" onTap={team.loadTeam} />
  )
  // The figures come from the loaded `users`, the cards from `filteredUsers`. The two lists also
  // decide the empty state: with five users and no match only the title shows, while the hint to
  // add the first user needs `users` itself to be empty.
  return (
    <Page
      pad="12px 16px 96px"
      title={t.staff}
      onBack={close}
      actions={refresh}
      bottom={
        app.get(AuthProvider).may('manageFirm') && (
          <ModernFAB label={t.addUser} icon={<AddPersonIcon />} testId="users-add" onTap={showAddUser} />
        )
      }
      onRefresh={team.loadTeam}
      testId="users"
    >
      <div className={`${shared.stack14} ${styles.list}`}>
        <Search />
        <FilterChipRow label={t.role} items={roles} value={roleFilter} onPick={team.setRoleFilter} />
        <LoadView of={team.list} failed={t.usersNotLoaded} retry={common.retry} failedTestId="users-failed">
          {({ users }) => (
            <>
              <Counts users={users} />
              {filteredUsers.map((user) => (
                <UserCard key={user.id} user={user} />
              ))}
              {filteredUsers.length === 0 && (
                <EmptyStateWidget title={t.noUsers} message={users.length ? '' : t.addFirstUser} Icon={PeopleIcon} />
              )}
            </>
          )}
        </LoadView>
      </div>
    </Page>
  )
})

/** Shows the word for which the list is searched, also one of an earlier visit. */
function Search() {
  const t = useTexts(peopleTexts)
  const app = useApp()
  const team = app.get(UserManagementProvider)
  // The field keeps its own text, so it follows every keystroke at once. The provider's word is
  // only the starting value: if `searchQuery` changes elsewhere while the field is mounted, the
  // field doesn't follow.
  const [typed, type] = useState(team.searchQuery)
  // What `after` returns becomes the effect's cleanup, which React runs before the next word
  // starts its own wait and when the field goes away. Whoever types `ra` and 200 ms later `v` thus
  // ends the wait for `ra` and begins one for `rav`.
  useEffect(() => app.platform.clock.after(PAUSE_MS, () => team.setSearchQuery(typed)), [app, team, typed])
  return <V2SearchField hint={t.searchUsers} value={typed} testId="users-search" onChange={type} />
}

/**
 * Shows the same figures twice, inline in the header and as tiles with icons in the body. Both are
 * mapped from `figures`, so they can't differ.
 */
function Counts({ users }: { users: readonly UserItem[] }) {
  const t = useTexts(peopleTexts)
  const older = useTexts(olderTexts)
  const { total, active, inactive } = countUsers(users)
  // `as const` keeps each row a tuple. Without it `Icon` would have the joint type of everything
  // in the row and couldn't be rendered as a component.
  const figures = [
    [older.total, total, PeopleIcon, 'var(--accent)'],
    [t.mayLogIn, active, CheckCircleIcon, 'var(--green-deep)'],
    [t.mayNotLogIn, inactive, CancelledIcon, 'var(--red-deep)'],
  ] as const
  const header = (
    <span className={styles.tags}>
      {figures.map(([label, count, , tone]) => (
        <Stat key={label} as="inline" label={label} value={String(count)} tone={tone} />
      ))}
    </span>
  )
  return (
    <CollapsibleSummary id="user_management" header={header} testId="users-counts">
      <SideBySide min={80}>
        {figures.map(([label, count, Icon, tone]) => (
          <Stat key={label} icon={<Icon />} label={label} value={String(count)} tone={tone} />
        ))}
      </SideBySide>
    </CollapsibleSummary>
  )
}

/**
 * While it renders, `rightsOver` reads the signed-in user, so the observer also tracks what is
 * observable there.
 */
const UserCard = observer(function UserCard({ user }: { user: UserItem }) {
  const t = useTexts(peopleTexts)
  const app = useApp()
  const { id, email, role, shopName, isActive } = user
  // A shop shows for a salesman only. A name left over on somebody with another role stays hidden,
  // as it does in the details sheet.
  const tags = (
    <span className={styles.tags}>
      <StatusTag isActive={isActive} />
      <RoleTag role={role} />
      {role === 'salesman' && shopName && (
        <span className={styles.shop}>
          <ShopIcon width={16} />
          <span data-lines="1">{shopName}</span>
        </span>
      )}
    </span>
  )
  // Tapping the card opens the details whatever the rights are, but the menu button needs
  // `mayEdit`. The menu relies on that, since it offers editing and switching on or off without
  // asking again.
  return (
    <RowCard
      lead={<UserMark user={user} />}
      title={memberName(user)}
      sub={[email, tags]}
      cardTestId={`user-${id}`}
      testId={`user-${id}-open`}
      onTap={() => showUserDetails(app, user)}
      beside={
        rightsOver(app, user).mayEdit && (
          <IconButton
            label={t.moreOf(memberName(user))}
            icon={<MoreIcon width={24} />}
            testId={`user-${id}-menu`}
            onTap={() => showMemberMenu(app, user)}
          />
        )
      }
    />
  )
})
