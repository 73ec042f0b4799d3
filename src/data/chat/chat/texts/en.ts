/*
 * Holds the English wording for chats, groups, messages, files on their way and the looks of a
 * chat, as one flat object from key to text. The type of this object is what `chatTexts` is built
 * on, so adding, renaming or removing a key here changes which texts the rest of the code can
 * name. Entries are plain strings, except `sendFiles`, which is a function because its wording
 * depends on a count.
 */
import { plural } from '#l10n/texts.ts'

/**
 * Some keys are also written out as strings elsewhere: `afterFailure` stores
 * 'chat.pdf_upload_stuck' as the `lastError` of a row, so a new name for that key has to be given
 * there as well. The {n} in 'pdf.pages_many' is ordinary text as far as this object goes and must
 * survive any rewording, or the number has no place to go. `sendFiles` puts its number in by
 * itself: for 3 it hands 'Send 3 files' to `plural`, beside the fixed wordings.
 */
export default {
  // Chat list
  shopGroups: 'Shop groups',
  clearFilters: 'Clear filters',
  newMessages: 'New messages ↓',
  chatDidNotOpen: 'Could not open the chat. Try again.',

  // Members
  members: 'Members',
  teamMembers: 'Team members',
  groupMember: 'Group member',
  contactInfo: 'Contact info',
  message: 'Message',
  searchNameOrPhone: 'Search name or phone',
  noMembersFound: 'No team members found',
  membersDidNotLoad: 'Could not load team members. Try again.',

  // Making and changing a group
  newGroup: 'New group',
  groupOfSelected: 'Group with selected team members',

  // Teams
  teamDiscussion: 'Team discussion',

  // Group details
  groupInfo: 'Group info',
  photoTooLarge: 'This photo is too large. Choose a smaller photo.',
  noCamera: 'Camera is not available.',

  // Messages
  messageInfo: 'Message info',
  messageInfoDidNotLoad: 'Could not load message info.',
  sent: 'Sent',
  delivered: 'Delivered',
  read: 'Read',
  notDeliveredYet: 'Not delivered yet',
  deliveredTo: 'Delivered to',
  readBy: 'Read by',
  noOtherRecipients: 'No other recipients were in this group when this message was sent.',
  sentBeforeReceipts:
    'This message was sent before read receipts were turned on, so delivery and read details are not available.',
  askQuestion: 'Ask question',
  addNote: 'Add a note (optional)',
  noPhotoLink: 'the server did not return the photo link',
  toNewest: 'Go to the newest message',
  messages: 'Messages',
  download: 'Download',
  print: 'Print',
  fileActions: 'More for this file',
  pdfNotShared: 'PDF cannot be shared here. Send the sheet pages as photos from the camera or gallery.',
  'message.original': 'Original message',

  // Files on their way
  'upload.queued': 'Waiting to be sent',
  'upload.uploading': 'The photo is going…',
  'upload.sending': 'The message is going…',
  'upload.received': 'The photo has arrived',
  'pdf.pages_one': '1 page',
  'pdf.pages_many': '{n} pages',
  'chat.pdf_upload_stuck': 'The PDF was not sent. Send it again.',

  // Files shared from other apps
  sendFiles: (count: number) => plural(count, `Send ${count} files`, 'Send 1 file', 'Send to Brevanto'),
  findChat: 'Find a chat',
  noChatFound: 'No chat found.',
  directChat: 'Direct chat',
  group: 'Group',
  theseWillNotGo: "These won't go:",
  onlyPhotosAndPdfs: 'chat sends only photos and PDFs',

  // Instructions and looks
  showInstructions: 'Show daily instructions',
  hideInstructions: 'Hide instructions',
  chatAppearance: 'Chat appearance',
  cleanConversations: 'Clean, comfortable conversations',
  light: 'Light',
  pagesReviewSend: 'Pages → Review → Send',
  notesAndChecklist: 'Notes and page checklist',
  onePageAtATime: 'One page at a time',
  allPagesAtAGlance: 'All pages at a glance',
  guidedReview: 'Guided review',
  focusReview: 'Focus review',
  galleryFirst: 'Gallery first',
  documentDesk: 'Document desk',
}
