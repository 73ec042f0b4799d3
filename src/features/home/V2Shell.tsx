import { useEffect, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import type { HomeLinks } from './HomeLinks.ts'
import { ShellState } from './ShellState.ts'
import { HomeContext } from './useHome.ts'
import { V2HomeScreen } from './V2HomeScreen.tsx'

/** The home of whoever is signed in, with all that runs while he is. */
export default function V2Shell({ group, record, tab, visit }: HomeLinks) {
  const app = useApp()
  const [shell] = useState(() => new ShellState(app))
  useEffect(() => shell.links.change({ group, record, tab, visit }), [shell, group, record, tab, visit])
  useEffect(() => shell.start(), [shell])
  return (
    <HomeContext value={shell}>
      <V2HomeScreen />
    </HomeContext>
  )
}
