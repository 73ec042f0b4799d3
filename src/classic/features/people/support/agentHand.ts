import type { ScreenPoint } from '#data/people/support/SupportPointerController.ts'
import type { AgentHand } from '#data/people/support/SupportService.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import { isAskingToStop } from './overlay/askToStop.tsx'

const STEPS = 12

type Side = 'scrollTop' | 'scrollLeft'

/**
 * What an agent does in the app. None of it is a touch: where a finger would open, approve or delete, his does nothing,
 * and only the user answers what a page asks before it closes.
 */
export const agentHand = (clock: Clock): AgentHand => ({
  back: () => !isAskingToStop() && pageStack.back(),
  swipe: async (from, to, ms, isAllowed) => {
    const [across, down] = [(from.x - to.x) * innerWidth, (from.y - to.y) * innerHeight]
    const side: Side = Math.abs(down) >= Math.abs(across) ? 'scrollTop' : 'scrollLeft'
    const distance = side === 'scrollTop' ? down : across
    const list = findList(from, side, Math.sign(distance))
    if (!list) return
    const begin = list[side]
    for (let step = 1; step <= STEPS && isAllowed(); step++) {
      list[side] = begin + (distance * step) / STEPS
      await clock.wait(Math.round(ms / STEPS))
    }
  },
})

/** The nearest one below the finger that can move that way. */
function findList({ x, y }: ScreenPoint, side: Side, way: number): Element | undefined {
  const at = document.elementFromPoint(
    Math.min(x * innerWidth, innerWidth - 1),
    Math.min(y * innerHeight, innerHeight - 1),
  )
  for (let element = at; element; element = element.parentElement) if (canMove(element, side, way)) return element
  return undefined
}

function canMove(element: Element, side: Side, way: number): boolean {
  const { overflowX, overflowY } = getComputedStyle(element)
  const isList = /auto|scroll/.test(side === 'scrollTop' ? overflowY : overflowX)
  if (!isList && element !== document.scrollingElement) return false
  // A list that begins at its end counts backwards: trying is surer than reckoning.
  const before = element[side]
  element[side] = before + way
  const hasMoved = element[side] !== before
  element[side] = before
  return hasMoved
}
