/** "750 ml" is "750"; what is no such size stays as it is. */
export function sizeShort(size: string): string {
  const text = size.trim()
  return /^(\d+)\s*(?:ml|ML|Ml)?(?:\b|$)/.exec(text)?.[1] ?? text
}
