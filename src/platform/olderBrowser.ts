/**
 * What the app calls and browsers since Chrome 109 may lack: phones with Android 7 stay with Chrome 119. The start
 * of the app loads this for them alone; workers that call any of it import it.
 */
function add<T extends object>(place: T, missing: Partial<Pick<NoInfer<T>, keyof T>> & ThisType<T>): void {
  for (const [name, value] of Object.entries(missing)) {
    // Whoever walks over the names in a list must not meet them.
    if (!(name in place)) Object.defineProperty(place, name, { value, configurable: true, writable: true })
  }
}

add(Array.prototype as unknown[], {
  toReversed() {
    return [...this].reverse()
  },
  toSorted(compare) {
    return [...this].sort(compare)
  },
  toSpliced(...change: [number, number]) {
    const changed = [...this]
    changed.splice(...change)
    return changed
  },
  with(index, value) {
    return Object.assign([...this], { [index < 0 ? this.length + index : index]: value })
  },
})

add(Set.prototype as Set<unknown>, {
  symmetricDifference<T>(other: ReadonlySetLike<T>) {
    const both = new Set<unknown>([...this, ...(other as Set<T>)])
    return new Set([...both].filter((one) => this.has(one) !== other.has(one as T))) as Set<T>
  },
})

add(Map, {
  groupBy<K, T>(items: Iterable<T>, keyOf: (item: T, index: number) => K) {
    const groups = new Map<K, T[]>()
    for (const [index, item] of [...items].entries()) {
      const key = keyOf(item, index)
      const group = groups.get(key)
      if (group) group.push(item)
      else groups.set(key, [item])
    }
    return groups
  },
})

add(Object, {
  groupBy<K extends PropertyKey, T>(items: Iterable<T>, keyOf: (item: T, index: number) => K) {
    return Object.fromEntries(Map.groupBy(items, keyOf)) as Partial<Record<K, T[]>>
  },
})

add(Promise, {
  withResolvers<T>() {
    let ends!: Omit<PromiseWithResolvers<T>, 'promise'>
    const promise = new Promise<T>((resolve, reject) => {
      ends = { resolve, reject }
    })
    return { promise, ...ends }
  },
})

add(URL, {
  canParse(address, base) {
    try {
      return !!new URL(address, base)
    } catch {
      return false
    }
  },
})
