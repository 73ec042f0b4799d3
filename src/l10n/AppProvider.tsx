import { observer } from 'mobx-react-lite'
import { type ReactNode, useLayoutEffect } from 'react'
import type { App } from '#core/App.ts'
import { languageTags } from '#core/config/languages.ts'
import { Bhasha } from './Bhasha.ts'
import { AppContext, TextsContext } from './useApp.ts'

/** Gives all views below it the app and its texts. A new language redraws them together. */
export const AppProvider = observer(function AppProvider({ app, children }: { app: App; children: ReactNode }) {
  const { texts } = app.get(Bhasha)
  // Screen readers and fonts go by it.
  useLayoutEffect(() => {
    document.documentElement.lang = languageTags[texts.language]
  }, [texts])
  return (
    <AppContext value={app}>
      <TextsContext value={texts}>{children}</TextsContext>
    </AppContext>
  )
})
