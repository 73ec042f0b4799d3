/*
 * The English wording; the other languages are checked against its shape, and the tests compare
 * labels with it.
 */
import { plural } from '#l10n/texts.ts'

export default {
  notScheduled: 'Not scheduled',
  overdue: 'Overdue',
  inDays: (n: number) => plural(n, `In ${n} days`, 'In 1 day'),
  inHours: (n: number) => plural(n, `In ${n} hours`, 'In 1 hour'),
  inMinutes: (n: number) => plural(n, `In ${n} minutes`, 'In 1 minute'),
  notStarted: 'Failed to start audit',
  expectedNotLoaded: 'Failed to fetch expected cash',
}
