import { sizeShort } from './sizeShort.ts'

/** "Old Fort (750 ml)" of the size "750 ml" is "Old Fort": the size stands beside it. A name that is nothing else stays. */
export function nameWithoutSize(name: string, size: string): string {
  const whole = size.trim()
  const cut = (text: string, part: string, unit = '') => {
    const end = part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    // "Old 1750" doesn't end with 750.
    return part ? text.replace(new RegExp(`\\s*[·\\-–(]?\\s*(?<!\\d)${end}${unit}\\)?\\s*$`, 'i'), '') : text
  }
  return cut(cut(name, whole), sizeShort(whole), '\\s*(?:ml)?').trim() || name
}
