import type { App } from '#core/App.ts'
import { SheetCheck } from '#data/sale-sheets/SheetCheck.ts'
import type { OpenGroup } from '#features/chat/screens.ts'

export const openRows = (app: App, group: OpenGroup, id: string) =>
  void (group.isCurrent && app.get(SheetCheck).open(id, () => group.isCurrent))
