import { when } from 'mobx'
import type { App } from '#core/App.ts'
import { nextTask } from '#core/async/nextTask.ts'
import { SheetCheck } from '#data/sales/sale-sheets/SheetCheck.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'

const nextPicture = () => new Promise(requestAnimationFrame)

/** Opens the rows of a sheet in its card. */
export async function openRows(app: App, group: OpenGroup, id: string): Promise<void> {
  // A tap and its own picture hold the page long enough: the card changes with the next one.
  await nextTask()
  const check = app.get(SheetCheck)
  if (!group.isCurrent || check.sheet?.id === id) return
  group.stay()
  const sheet = check.open(id, () => group.isCurrent)
  await when(() => check.sheet !== sheet || sheet?.load.isLoading === false)
  await nextPicture()
  await nextPicture()
  // Its button stands at the end of the card, whose beginning may be out of view.
  if (check.sheet === sheet) await group.showSheet(id)
}
