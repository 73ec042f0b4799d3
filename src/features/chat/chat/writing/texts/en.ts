/**
 * Holds the English texts for writing in a group; the other languages are checked against their
 * type, so a key added here is needed there too.
 */
export default {
  // "A, B" and 3 give "A, B and 3 more".
  andMore: (names: string, count: number) => `${names} and ${count} more`,
  salesGroup: 'Sales of the shop',
  dontReply: 'Don’t reply to this message',
  attach: 'Attach a photo or a PDF',
  file: 'PDF',
  ok: 'OK',
  writeHere: 'Write a message',
  draftNotKept: 'This phone is too full to keep this text. Delete some old videos before you close the chat.',
  'group.reply_send_failed': 'Could not queue your reply. Your text and reference are retained.',
}
