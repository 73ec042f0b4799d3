import { when } from 'mobx'
import type { App } from '#core/App.ts'
import { SheetCheck } from '#data/sale-sheets/SheetCheck.ts'
import type { OpenGroup } from '#features/chat/screens.ts'

const nextPicture = () => new Promise(requestAnimationFrame)

/** Opens the rows of a sheet in its card. */
export async function openRows(app: App, group: OpenGroup, id: string): Promise<void> {
  const check = app.get(SheetCheck)
  if (!group.isCurrent || check.sheet?.id === id) return
  const sheet = check.open(id, () => group.isCurrent)
  await when(() => check.sheet !== sheet || sheet?.load.isLoading === false)
  await nextPicture()
  await nextPicture()
  // The list follows its end: of the newest sheet one would see the last row, and not the first.
  if (check.sheet === sheet) await group.showSheet(id)
}
