/** Whose name several of these people have: wherever somebody is picked by name, such a name doesn't tell who he is. */
export function sharedNames(names: readonly string[]): (name: string) => boolean {
  const same = Map.groupBy(names, (name) => name.toLowerCase())
  return (name) => (same.get(name.toLowerCase())?.length ?? 0) > 1
}
