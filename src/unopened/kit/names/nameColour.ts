// biome-ignore-all lint/plugin/colourInCode: people know each other by these
const colours = [
  '#e542a3',
  '#1f9cd7',
  '#b58b00',
  '#dd6b20',
  '#6a9a23',
  '#9c56c4',
  '#00a884',
  '#7c5cd6',
  '#d1495b',
  '#2a7dbf',
] as const

/** By which the older chats tell people and groups apart: of the id, or of the name where there is none. */
export function nameColour(id: string | undefined, name: string): string {
  const text = id || name
  let hash = 0
  for (let at = 0; at < text.length; at++) hash = (hash * 31 + text.charCodeAt(at)) & 0x7fffffff
  return colours[hash % colours.length]!
}
