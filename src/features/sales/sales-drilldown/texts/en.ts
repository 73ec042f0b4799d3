/**
 * Gives the English words, whose shape the other languages must match.
 */
export default {
  registerPages: 'Register pages',
  noBrand: 'No brand',
  noSize: 'No size',
}
