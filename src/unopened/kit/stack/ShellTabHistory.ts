const MOST = 12

/** From which tabs of a navigation somebody came, the last one last. */
export class ShellTabHistory {
  readonly #tabs: number[] = []

  push(tab: number) {
    if (this.#tabs.at(-1) === tab) return
    this.#tabs.push(tab)
    if (this.#tabs.length > MOST) this.#tabs.shift()
  }

  /** The last one that isn't the current one. What is passed on the way there is forgotten. */
  back(current: number): number | undefined {
    while (this.#tabs.length > 0) {
      const tab = this.#tabs.pop()
      if (tab !== current) return tab
    }
    return undefined
  }
}

/** The back gesture in a navigation, once nothing lies over it. false: it leaves the navigation. */
export function handleShellBack(current: number, history: ShellTabHistory, select: (tab: number) => void): boolean {
  const target = history.back(current) ?? (current === 0 ? undefined : 0)
  if (target === undefined) return false
  select(target)
  return true
}
