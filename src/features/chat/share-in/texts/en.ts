export default {
  fileIsEmpty: 'the file is empty',
  noRoomForIt: 'this phone has no room for it',
}
