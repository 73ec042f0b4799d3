/** "750 ml" is "750"; what is no such size stays as it is. */
export function sizeShort(size: string): string {
  const text = size.trim()
  return /^(\d+)\s*(?:ml)?(?:\b|$)/i.exec(text)?.[1] ?? text
}
