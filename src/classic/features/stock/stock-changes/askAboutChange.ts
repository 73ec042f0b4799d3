import type { App } from '#core/App.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { stockChangeTexts } from './texts/index.ts'

interface Question {
  readonly title: string
  readonly text: string
  /** Approves all the same. */
  readonly all: string
}

/** Asks whoever approves a request after what it changes has changed. The button that stands out leaves it waiting. */
export async function askAboutChange(app: App, { title, text, all }: Question): Promise<boolean> {
  const t = app.get(Bhasha).of(stockChangeTexts)
  const isLeft = await confirm({
    title,
    text,
    yes: t.leaveWaiting,
    no: all,
    yesTestId: 'change-leave',
    noTestId: 'change-approve',
  })
  return isLeft === false
}
