/** "12:05 AM", by the phone's own clock. */
export function formatClock12h(time: Date): string {
  const hours = time.getHours()
  // Hours 0 and 12 both leave 0, which `|| 12` turns into 12: 0:05 gives "12:05 AM", 12:05 gives
  // "12:05 PM".
  return `${hours % 12 || 12}:${String(time.getMinutes()).padStart(2, '0')} ${hours < 12 ? 'AM' : 'PM'}`
}

/** "09:05" */
export const formatClock24h = (time: Date): string =>
  [time.getHours(), time.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':')
