import { asText } from '#core/json/convert.ts'
import type { SDUIWidget } from '#unopened/homes/server-screens/ScreenDocument.ts'

/** What the server says about a node, as a text; any other kind becomes one. */
export const textIn = ({ props }: SDUIWidget, name: string): string | undefined => asText(props[name])

/** Only `true` itself switches something on. */
export const isOn = ({ props }: SDUIWidget, name: string): boolean => props[name] === true

/** undefined when it is no list. */
export const textsIn = ({ props }: SDUIWidget, name: string): readonly string[] | undefined => {
  const value = props[name]
  return Array.isArray(value) ? value.flatMap((one) => asText(one) ?? []) : undefined
}
