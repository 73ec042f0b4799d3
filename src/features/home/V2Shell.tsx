import { when } from 'mobx'
import { useEffect, useState } from 'react'
import { FirstLook } from '#core/FirstLook.ts'
import { useApp } from '#l10n/useApp.ts'
import { firstSlots } from './firstSlots.ts'
import type { HomeLinks } from './HomeLinks.ts'
import { ShellState } from './ShellState.ts'
import { HomeContext } from './useHome.ts'
import { V2HomeScreen, WorkspaceBody } from './V2HomeScreen.tsx'
import { TODAY } from './workspaces.ts'

/** The home of whoever is signed in, with all that runs while he is. */
export default function V2Shell({ group, record, tab, visit }: HomeLinks) {
  const app = useApp()
  const [shell] = useState(() => new ShellState(app))
  useEffect(() => shell.links.change({ group, record, tab, visit }), [shell, group, record, tab, visit])
  useEffect(() => shell.start(), [shell])
  useEffect(
    () =>
      when(
        () => shell.inbox.isWhole,
        () => {
          app.get(FirstLook).end()
          fetchNext(shell).catch(() => {})
        },
      ),
    [shell, app],
  )
  return (
    <HomeContext value={shell}>
      <V2HomeScreen />
    </HomeContext>
  )
}

/** Or the first tap on each would wait for the line. Without one, the tap tries again and says so. */
async function fetchNext({ actions, home }: ShellState): Promise<void> {
  await firstSlots.groupScreen.screen.load()
  await (await actions.loadTaps()).fetchScreens()
  if (home.workspaces.length < 2) return
  await WorkspaceBody.load()
  const { Today, Stock, Accounts, SalesmanAccounts } = (await import('./slots.ts')).slots
  const bodies = home.workspaces.includes(TODAY) ? [Today, Stock, Accounts] : [Stock, SalesmanAccounts]
  for (const body of bodies) await body.load()
}
