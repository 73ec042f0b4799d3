/*
 * Lists the people of the firm and leads to adding one or opening one. The list lives in the
 * shared `UserManagementProvider`, not in this page: the page asks for a load and redraws when the
 * provider changes. Opening, pulling to refresh and a finished adding all go through the same
 * `loadTeam`.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { inTeamOrder } from '#data/people/team/teamRules.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { addMemberScreen, memberSheet } from './doors.ts'
import { MemberCard } from './MemberCard.tsx'

/** The people of the firm, by rank. */
const TeamPage = observer(function TeamPage({ close }: ScreenProps<object>) {
  const t = useTexts(teamTexts)
  const { membersDidNotLoad } = useTexts(chatTexts)
  const app = useApp()
  const team = app.get(UserManagementProvider)
  useEffect(() => {
    // Neither load is awaited, so slow shops don't hold back the list of people.
    void team.loadTeam()
    void app.get(ShopSelectionProvider).ensureLoaded()
  }, [app, team])
  const add = async () => {
    // Backing out of the add screen gives no `true`, and the list isn't fetched again for nothing.
    if (await open(addMemberScreen)) await team.loadTeam()
  }
  const foot = (
    <PageFoot>
      <V2Button label={t.addStaff} minHeight={54} testId="v2-team-jodo" onTap={add} />
    </PageFoot>
  )
  // The provider's list is sorted only here for display. An empty list that did load gets its own
  // note, apart from the failure text.
  return (
    <V2Page title={t.teamAndStaff} onBack={close} bottom={foot} pad="12px 16px" onRefresh={team.loadTeam}>
      <LoadView of={team.list} failed={membersDidNotLoad} retryTestId="v2-team-phir">
        {({ users }) =>
          users.length > 0 ? (
            inTeamOrder(users).map((user) => (
              <MemberCard key={user.id} user={user} onTap={() => open(memberSheet, { member: user })} />
            ))
          ) : (
            <ListNote text={t.noOneYet} />
          )
        }
      </LoadView>
    </V2Page>
  )
})

export default TeamPage
