/**
 * English texts for writing a message, with the warnings above the field.
 */
export default {
  writeHere: 'Write a message',
  draftNotKept: 'The phone has no room to keep this text. Send it before you leave.',
  'group.reply_send_failed': 'Could not queue your reply. Your text and reference are retained.',
}
