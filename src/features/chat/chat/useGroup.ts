import { createContext, useContext, useEffect, useRef, useState } from 'react'
import { painted } from '#core/async/painted.ts'
import { PushChatVisibility } from '#data/chat/push/PushChatVisibility.ts'
import { LayerContext } from '#kit/stack/useLayer.ts'
import { given, useApp } from '#l10n/useApp.ts'
import { GroupState } from './GroupState.ts'
import type { OpenedGroup } from './screens.ts'

export const GroupContext = createContext<GroupState | null>(null)

/** The group that is on the screen, for every piece inside it. */
export const useGroup = (): GroupState => given(useContext(GroupContext))

/**
 * Opens the group for as long as the view stands. Where `inSteps`, its header answers the tap, and the rest `isThere`
 * with the next picture: all in one would hold a cheap phone for a quarter of a second.
 */
export function useOpenedGroup(opened: OpenedGroup, inSteps: boolean): { state: GroupState; isThere: boolean } {
  const app = useApp()
  const page = useContext(LayerContext) ?? undefined
  const [state] = useState(() => new GroupState(app, opened, page))
  const [isThere, setThere] = useState(!inSteps)
  useEffect(() => {
    if (!isThere) void painted().then(() => setThere(true))
  }, [isThere])
  // The group looks for its reading place in the list, which has to be there.
  useEffect(() => (isThere ? state.start() : undefined), [state, isThere])
  const { visit } = opened
  const lastVisit = useRef(visit)
  useEffect(() => {
    // A notification for this very group has closed what stood over it.
    if (visit !== lastVisit.current) void state.files.bringBack()
    lastVisit.current = visit
  }, [state, visit])
  const { id } = opened.group
  useEffect(() => {
    const isVisible = () => app.platform.lifecycle.state === 'front' && state.isOnTop
    return app.get(PushChatVisibility).register(id, isVisible)
  }, [app, id, state])
  return { state, isThere }
}
