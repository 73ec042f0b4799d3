/*
 * Measures how long a long screen described by data takes from opening to its first visible rows.
 * The description is built here and handed out by a replaced `getConfig`, so `SDUIProvider` loads
 * it as if it had been fetched. Everything that can be loaded ahead is awaited before the clock
 * starts.
 */
import { createRoot } from 'react-dom/client'
import { painted } from '#core/async/painted.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { readScreenDocument } from '#unopened/homes/server-screens/ScreenDocument.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { SDUIService } from '#unopened/homes/server-screens/SDUIService.ts'
import { serverScreen } from '#unopened/homes/server-screens/screens.ts'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

const TYPES = ['settings_tile', 'section_header', 'action_tile', 'report_card']
const NODES = 300
/** The last one that a phone shows before anybody scrolls. */
const FIRST_SCREEN = 10

/** Answers how long it took until the screen was full. */
export default async function serverScreenPiece(): Promise<number> {
  const { app } = benchApp()
  await textsIn('en').load()
  await app.get(AuthProvider).restoreSession()
  // One fewer than `NODES`, since the scaffold around them is a node too. Types take turns, so
  // neighbours differ.
  const children = Array.from({ length: NODES - 1 }, (_, at) => ({
    type: TYPES[at % TYPES.length],
    id: `n${at}`,
    props: { title: `Number ${at}`, subtitle: 'A line below it' },
    action: { type: 'refresh' },
  }))
  const described = readScreenDocument({ screens: { long: { type: 'scaffold', children } } })
  // Must be replaced before `SDUIProvider.load()` below, which is to find the screen `long`.
  app.get(SDUIService).getConfig = async () => described
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <main />
      </PageStackView>
    </AppProvider>,
  )
  await serverScreen.screen.load()
  await app.get(SDUIProvider).load()
  const start = performance.now()
  void open(serverScreen, { screenId: 'long' })
  // Looks again after each paint. The `n` belongs to the suffix, so `n10` is not mistaken for
  // `n110`.
  while (!document.querySelector(`[data-testid$="n${FIRST_SCREEN}"]`)) await painted()
  return performance.now() - start
}
