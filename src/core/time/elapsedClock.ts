const two = (value: number) => String(value).padStart(2, '0')

/** "04:07", from an hour on "1:04:07". */
export function clockOfSeconds(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60)]
  return `${hours > 0 ? `${hours}:` : ''}${two(minutes)}:${two(seconds % 60)}`
}

/** "04:07", after an hour "64:07". */
export const clockOfMinutes = (seconds: number): string => `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`

/** How long something took, as "4:07"; "" when either end is missing, or no whole second lies between them. */
export function elapsedClock(start: Date | undefined, end: Date | undefined): string {
  const seconds = start && end ? Math.floor((end.getTime() - start.getTime()) / 1000) : 0
  return seconds >= 1 ? clockOfSeconds(seconds).replace(/^0/, '') : ''
}
