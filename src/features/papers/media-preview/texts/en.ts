/**
 * English texts of the media preview, whose type is the measure for the other languages.
 */
export default {
  caption: 'Add a caption',
  notTaken: 'These could not be kept for sending: this phone is full. Delete some old videos and try again.',
  'tray.pick_failed': 'The photo or file could not be opened. Choose it again.',
  addMore: 'Add more',
  removeThis: 'Remove this',
  checkBeforeSending: 'Check before sending',
}
