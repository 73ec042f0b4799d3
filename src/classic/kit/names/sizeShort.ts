/** "750 ml" is "750"; what is no such size stays as it is: "1 Ltr" and "1.75L" would both be bottles of "1". */
export function sizeShort(size: string): string {
  const text = size.trim()
  if (/^\d+(\.\d|\s*l)/i.test(text)) return text
  return /^(\d+)\s*(?:ml)?(?:\b|$)/i.exec(text)?.[1] ?? text
}
