/**
 * The English wording, whose type the other languages are checked against.
 */
export default {
  lastSevenDays: 'Last 7 Days',
  lastMonth: 'Last Month',
  custom: 'Custom',
}
