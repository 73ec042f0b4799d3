/**
 * English texts for chat groups and the papers sent in them. A single unread message has its own
 * key; `{n}` takes the count otherwise.
 */
export default {
  'group.unread_1': '1 unread message',
  'group.unread_n': '{n} unread messages',
  'group.reply': 'Reply',
  'group.copy': 'Copy',
  'group.copied': 'Copied',
  'group.reply_you': 'You',
  'group.reply_photo': 'Photo',
  'tray.review_delivery_pending': 'The desk will check this paper. No money is booked until then.',
  'tray.review_delivery_failed': 'The paper did not reach the desk.',
  'tray.purchase_source_review_pending': 'The desk is checking this bill. It is not entered yet.',
}
