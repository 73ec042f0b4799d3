/** How many milliseconds to wait after so many failures in a row; the last pause repeats. */
export const backOff =
  (seconds: readonly number[]) =>
  (failures: number): number =>
    (seconds[Math.min(Math.max(failures, 1), seconds.length) - 1] ?? 0) * 1000
