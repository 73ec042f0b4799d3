import { when } from 'mobx'
import type { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { confirm } from './confirm.tsx'
import { pageStack } from './PageStack.ts'
import type { StackEntry } from './StackEntry.ts'
import { stackTexts } from './texts/index.ts'

let asking: Promise<boolean> | undefined

/**
 * Before something else than the user's own step back closes what is open. Answers whether it may. Whoever asks meanwhile
 * gets the same answer: a second question would lie over the first.
 */
export function askToLeave(app: App): Promise<boolean> {
  asking ??= ask(app).finally(() => {
    asking = undefined
  })
  return asking
}

async function ask(app: App): Promise<boolean> {
  const losses = await Promise.all(pageStack.open.map(wouldLose))
  if (!losses.includes(true)) return true
  const t = app.get(Bhasha).of(stackTexts)
  return (await confirm({ title: t.leave, text: t.notSaved, yes: t.goOn, no: t.stay, danger: true })) === true
}

async function wouldLose(entry: StackEntry): Promise<boolean> {
  // It may close meanwhile, also because somebody else signs in: then no answer comes.
  const until = (isOver: () => boolean) => when(() => !entry.isOpen || isOver())
  // The answer may be a refusal, of which nobody would hear once the form has gone.
  await until(() => entry.allWorks.every(({ sender }) => sender?.state !== 'saving'))
  const losses = entry.isOpen ? await Promise.all(entry.allWorks.map((work) => work.isLost())) : []
  if (!losses.includes(true)) return false
  // Perhaps it is just being saved.
  await until(() => entry.busy === 0)
  return entry.isOpen && entry.isUnsaved
}
