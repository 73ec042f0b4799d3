import { when } from 'mobx'
import { useEffect, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import type { HomeLinks } from './HomeLinks.ts'
import { ShellState } from './ShellState.ts'
import { slots } from './slots.ts'
import { HomeContext } from './useHome.ts'
import { V2HomeScreen } from './V2HomeScreen.tsx'

/** The home of whoever is signed in, with all that runs while he is. */
export default function V2Shell({ group, record, tab, visit }: HomeLinks) {
  const app = useApp()
  const [shell] = useState(() => new ShellState(app))
  useEffect(() => shell.links.change({ group, record, tab, visit }), [shell, group, record, tab, visit])
  useEffect(() => shell.start(), [shell])
  // Else the first tap on a chat waits for the line. Without one, the tap tries again and says so.
  useEffect(
    () =>
      when(
        () => shell.inbox.isWhole,
        () => void slots.groupScreen.screen.load().catch(() => {}),
      ),
    [shell],
  )
  return (
    <HomeContext value={shell}>
      <V2HomeScreen />
    </HomeContext>
  )
}
