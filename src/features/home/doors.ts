import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { V2NewChatResult } from './V2NewChatResult.ts'
import type { ScopeSheetProps, V2ScopeChoice } from './V2ScopeChoice.ts'

/** Which shop a workspace shows: one, all, or a new one. */
export const shopScopeSheet = defineScreen<ScopeSheetProps, V2ScopeChoice>(() => import(`./ScopeSheet.tsx`), {
  as: 'sheet',
  padding: '0 0 12px',
})

/** Finds a person to write to, or begins a new group. */
export const newChatSheet = defineScreen<object, V2NewChatResult>(() => import(`./V2NewChatSheet.tsx`), {
  as: 'sheet',
  heights: [0.88],
  padding: '0',
})
