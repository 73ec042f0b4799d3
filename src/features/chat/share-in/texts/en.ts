/**
 * English texts for shares; the other languages are checked against them.
 */
export default {
  fileIsEmpty: 'the file is empty',
  noRoomForIt: 'this phone is too full for it',
  replaced: 'a newer share has taken its place',
  fromElsewhere: 'From another app or page',
}
