import { createContext, useContext, useEffect, useState } from 'react'
import { PushChatVisibility } from '#data/push/PushChatVisibility.ts'
import { given, useApp } from '#l10n/useApp.ts'
import { GroupState } from './GroupState.ts'
import type { OpenedGroup } from './screens.ts'

export const GroupContext = createContext<GroupState | null>(null)

/** The group that is on the screen, for every piece inside it. */
export const useGroup = (): GroupState => given(useContext(GroupContext))

/** Opens the group for as long as the view stands. */
export function useOpenedGroup(opened: OpenedGroup): GroupState {
  const app = useApp()
  const [state] = useState(() => new GroupState(app, opened))
  useEffect(() => state.start(), [state])
  const { id } = opened.group
  useEffect(() => {
    const isVisible = () => app.platform.lifecycle.state === 'front' && state.isOnTop
    return app.get(PushChatVisibility).register(id, isVisible)
  }, [app, id, state])
  return state
}
