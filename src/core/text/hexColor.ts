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
