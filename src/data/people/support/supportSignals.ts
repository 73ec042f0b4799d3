/*
 * Turns one text frame from the line of a support session into a typed signal, or undefined when
 * it can't be used. The frame is parsed first, then its type picks the case that collects the
 * fields. Positions are shares of the screen from 0 to 1, and damaged numbers are replaced or
 * limited, not refused, so a known type still gives a signal.
 */
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readFrame } from '#core/json/readFrame.ts'
import { readSupportAttachment, type SupportAttachment } from './SupportAttachment.ts'
import type { ScreenPoint } from './SupportPointerController.ts'

/** What comes over the line of a session. */
export type SupportSignal =
  | { readonly type: 'agent_joined'; readonly name: string }
  | { readonly type: 'agent_left' | 'control_back' | 'control_request' | 'session_ended' }
  | { readonly type: 'control_tap'; readonly at: ScreenPoint }
  | { readonly type: 'control_swipe'; readonly from: ScreenPoint; readonly to: ScreenPoint; readonly ms: number }
  | {
      readonly type: 'chat'
      /** undefined: the agent that is in the session. */
      readonly from: string | undefined
      readonly text: string
      readonly attachments: readonly SupportAttachment[]
    }

const MIDDLE = 0.5
const [USUAL_MS, SHORTEST_MS, LONGEST_MS] = [300, 120, 800]

/**
 * Limits a value to a range whose ends belong to it; `least` must not be above `most`.
 */
const held = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** undefined: unknown, or damaged. */
export function readSupportSignal(text: string): SupportSignal | undefined {
  const frame = readFrame(text)
  if (!frame) return undefined
  const data: JsonObject = isJsonObject(frame.data) ? frame.data : {}
  // A number outside is moved to the nearest edge, so 1.4 becomes 1; anything that isn't a number
  // gives `otherwise`.
  const share = (key: string, otherwise: number) => {
    const value = data[key]
    return typeof value === 'number' ? held(value, 0, 1) : otherwise
  }
  switch (frame.type) {
    case 'agent_joined':
      return { type: 'agent_joined', name: new JsonFields(frame).anyText('agent_name') ?? 'Support' }
    case 'agent_left':
    case 'control_back':
    case 'control_request':
    case 'session_ended':
      return { type: frame.type }
    case 'control_tap':
      return { type: 'control_tap', at: { x: share('x', MIDDLE), y: share('y', MIDDLE) } }
    case 'control_swipe': {
      const from = { x: share('x1', MIDDLE), y: share('y1', MIDDLE) }
      // An end that is missing takes the start's coordinate: from y 0.8 to y 0.2 without `x2` is a
      // straight upward swipe.
      const to = { x: share('x2', from.x), y: share('y2', from.y) }
      // Missing or below 1 means 300 ms. What is left is then limited, so 50 becomes 120 and 5000
      // becomes 800.
      const ms = typeof data.ms === 'number' && data.ms >= 1 ? data.ms : USUAL_MS
      return { type: 'control_swipe', from, to, ms: held(ms, SHORTEST_MS, LONGEST_MS) }
    }
    case 'chat': {
      // Text and attachments are read from `data`, but the sender from the frame around it.
      const fields = new JsonFields(data)
      return {
        type: 'chat',
        from: new JsonFields(frame).anyText('from'),
        text: fields.anyText('text') ?? '',
        attachments: fields.anyList('attachments', readSupportAttachment),
      }
    }
    default:
      return undefined
  }
}
