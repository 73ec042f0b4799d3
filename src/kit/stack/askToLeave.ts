import type { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { confirm } from './confirm.tsx'
import { pageStack } from './PageStack.ts'
import { stackTexts } from './texts/index.ts'

/** Before something else than the user's own step back closes what is open. Answers whether it may. */
export async function askToLeave(app: App): Promise<boolean> {
  if (!pageStack.open.some(({ isUnsaved }) => isUnsaved)) return true
  const t = app.get(Bhasha).of(stackTexts)
  return (await confirm({ title: t.leave, text: t.notSaved, yes: t.goOn, no: t.stay, danger: true })) === true
}
