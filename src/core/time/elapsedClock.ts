const two = (value: number) => String(value).padStart(2, '0')

/** "4:07", from an hour on "1:04:07"; with `padded` "04:07". */
export function clockOfSeconds(seconds: number, minutes: 'plain' | 'padded' = 'plain'): string {
  const [hours, rest] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60)]
  const start = hours > 0 ? `${hours}:${two(rest)}` : minutes === 'padded' ? two(rest) : `${rest}`
  return `${start}:${two(seconds % 60)}`
}

/** How long something took, as "4:07"; "" when either end is missing, or no whole second lies between them. */
export function elapsedClock(start: Date | undefined, end: Date | undefined): string {
  const seconds = start && end ? Math.floor((end.getTime() - start.getTime()) / 1000) : 0
  return seconds >= 1 ? clockOfSeconds(seconds) : ''
}
