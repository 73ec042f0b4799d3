const PALE = '#e5e5ea'

/**
 * A colour as the server writes it, "#0B6E69" or with its strength before it "#800B6E69", for a style. Nothing else that
 * the server sends may get there.
 */
export function parseHexColor(text: string | undefined, fallback = PALE): string {
  const digits = (text ?? '').replaceAll('#', '').trim().toLowerCase()
  if (!/^[0-9a-f]+$/.test(digits)) return fallback
  const argb = (digits.length === 6 ? `ff${digits}` : digits).padStart(8, '0').slice(-8)
  return `#${argb.slice(2)}${argb.slice(0, 2)}`
}

/** How bright a colour is to the eye, from 0 to 1. It begins with "#rrggbb". */
export function luminanceOf(colour: string): number {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => {
    const part = Number.parseInt(colour.slice(at, at + 2), 16) / 255
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}
