import { dailySalesScreen } from '#classic/features/reports/sales-report/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

/** The report of the older screens, to which nothing of the app leads. */
export default async function salesReport(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.become('wifi')
  await textsIn('en').load()
  showPages(app)
  void open(dailySalesScreen)
}
