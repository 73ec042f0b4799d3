/**
 * English labels of the switch that takes new goods along; their keys bind the other languages.
 */
export default {
  newWillBeAdded: 'Will be added as a new item',
  newLeftOut: 'Left out. Switch on to add it as a new item',
}
