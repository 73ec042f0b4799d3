/** "3 din pehle" */
export function agePehle(since: Date, now: Date): string {
  // Each unit is rounded down, so 119 minutes give 1 hour; a future time gives "abhi".
  const minutes = Math.floor((now.getTime() - since.getTime()) / 60_000)
  if (minutes >= 1440) return `${Math.floor(minutes / 1440)} din pehle`
  if (minutes >= 60) return `${Math.floor(minutes / 60)} ghante pehle`
  return minutes < 1 ? 'abhi' : `${minutes} minute pehle`
}
