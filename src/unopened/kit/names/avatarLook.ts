// biome-ignore-all lint/plugin/colourInCode: people know each other by these
import { characters } from '#kit/names/avatarOf.ts'

/** First and last word, or two characters of a single one. */
export function avatarInitials(name: string): string {
  const words = name.trim().split(/\s+/).map(characters)
  const [first = []] = words
  const letters = words.length > 1 ? [first[0], words.at(-1)?.[0]] : first.slice(0, 2)
  return letters.join('').toUpperCase() || '?'
}

/** People know each other by these colours: one name has the same on every phone. */
export function avatarColours(name: string): { readonly fill: string; readonly ink: string } {
  let hash = 0
  const text = name.trim().toLowerCase()
  for (let at = 0; at < text.length; at++) hash = (text.charCodeAt(at) + hash * 31) & 0x7fffffff
  return colours[hash % colours.length]!
}

const colours = [
  { fill: '#e9ebf5', ink: '#23307c' },
  { fill: '#e3f1ea', ink: '#1e7a4d' },
  { fill: '#f6ecd6', ink: '#8a5a12' },
  { fill: '#ede7f3', ink: '#5b3a86' },
  { fill: '#e5eff2', ink: '#1f5f74' },
  { fill: '#fbe7e5', ink: '#8e1c19' },
] as const
