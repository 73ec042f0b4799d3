/** How far a start had come after how many milliseconds. */
export const startMarks: Record<string, number> = {}

export function mark(name: string) {
  startMarks[name] = Math.round(performance.now())
}
