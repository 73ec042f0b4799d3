import type { App } from '#core/App.ts'
import { WrittenQuestion } from '#core/pending/WrittenQuestion.ts'

/** Before the first screen: what could be sent without it would be sent unasked. The view comes with the first question. */
export function lendQuestion(app: App): void {
  app.get(WrittenQuestion).ask = async (asked) => (await import('./askWritten.tsx')).askWritten(app, asked)
}
