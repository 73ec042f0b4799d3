// biome-ignore-all lint/plugin/colourInCode: people know each other by these
/** A hash of the key, not of the name: a person or group keeps its colours on every phone and through every renaming. */
export function keyHash(key: string): number {
  let hash = 0x811c9dc5
  for (let at = 0; at < key.length; at++) hash = Math.imul(hash ^ key.charCodeAt(at), 0x01000193)
  return hash >>> 0
}

export const paletteIndex = (key: string): number => keyHash(key) % palette.length

export const avatarPalette = (key: string) => palette[paletteIndex(key)]!

const palette = [
  { ink: '#0a5a50', tint: '#ddf1ea' },
  { ink: '#1f4a8a', tint: '#e3ecfb' },
  { ink: '#7a3e0c', tint: '#fbe7d6' },
  { ink: '#55307f', tint: '#ede4f8' },
  { ink: '#8a2337', tint: '#fbe2e6' },
  { ink: '#3b5e14', tint: '#e6f2d9' },
  { ink: '#125a6b', tint: '#dff2f6' },
  { ink: '#6b4f00', tint: '#f6ebcf' },
] as const
