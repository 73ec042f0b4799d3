/** An address with ids in it: apiPath`/api/shops/${id}`. Encodes every value, so that an id never changes the place. */
export function apiPath(texts: TemplateStringsArray, ...values: (string | number)[]): string {
  return texts.reduce((path, text, i) => path + encoded(values[i - 1]!) + text)
}

function encoded(value: string | number): string {
  const part = encodeURIComponent(value)
  // "." and ".." stay as they are when encoded, and an empty part joins two slashes: each would name another place
  if (part === '' || isDotSegment(part)) throw new Error(`No id for an address: "${part}"`)
  return part
}

/** Whether this part of an address leads somewhere else than it seems to. */
export const isDotSegment = (segment: string): boolean => segment === '.' || segment === '..'
