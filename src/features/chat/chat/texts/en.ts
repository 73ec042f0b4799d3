export default {
  'group.unread_1': '1 unread message',
  'group.unread_n': '{n} unread messages',
  'group.reply': 'Reply',
  'group.copy': 'Copy',
  'group.copied': 'Copied',
  'group.not_copied': "Couldn't copy",
  'group.reply_you': 'You',
  'group.reply_photo': 'Photo',
  messagesDidNotLoad: 'Could not load the messages.',
  notAMember: 'Group access is not available. Ask your manager to check membership.',
  'tray.review_delivery_pending': 'The desk will check this paper. No money is booked until then.',
  'tray.review_delivery_failed': 'The paper did not reach the desk.',
}
