/**
 * English texts for choosing a photo; their keys bind the other languages.
 */
export default {
  whichPhoto: 'Which photo shows these amounts? Tap it.',
  olderPhotos: 'Older photos',
  noPhotos: "There is no photo of yours here. Send one in the shop's sales group, and close the day from there.",
}
