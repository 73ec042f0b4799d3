import { sizeMl, withoutSize } from '#data/stock/stock/bottleSize.ts'

/** "Old Fort (750 ml)" and, of that size, "Old Fort 750" are "Old Fort": the size stands beside it. A name that is nothing else stays. */
export function nameWithoutSize(name: string, size: string): string {
  const [end = '', number] = /[\s·–(-]+(\d+)\)?$/.exec(name.trim()) ?? []
  const isSize = number && Number(number) === sizeMl(size)
  return withoutSize(isSize ? name.trim().slice(0, -end.length) : name) || name
}
