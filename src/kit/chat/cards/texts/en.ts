/**
 * Holds the English card texts, whose type the other languages follow.
 */
export default {
  openReport: 'Open report',
  reportDidNotOpen: 'Could not open report. Try again.',
}
