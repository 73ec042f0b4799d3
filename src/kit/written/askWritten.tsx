import type { App } from '#core/App.ts'
import type { WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import type { AskedWritten } from '#core/pending/WrittenQuestion.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { pageStack } from '../stack/PageStack.ts'
import { snack } from '../stack/snack.ts'
import { writtenTexts } from './texts/index.ts'
import { WrittenView } from './WrittenView.tsx'

/** Which of what is there he calls the same as his own; undefined: he has closed the question. */
export async function askWritten(app: App, asked: AskedWritten): Promise<readonly WrittenEntry[] | undefined> {
  const t = app.get(Bhasha).of(writtenTexts)
  const same = await pageStack.push<readonly WrittenEntry[]>({
    as: 'sheet',
    shape: { label: t.isWritten, testId: 'written' },
    content: (close) => <WrittenView {...asked} onAnswer={close} />,
  })
  // The form closes as it does after a success: whoever has tapped what stood out would take his entry as written.
  if (same?.length && !asked.rest?.(same)) snack(t.notWrittenAgain)
  return same
}
