/*
 * Supplies the English words for the chat screens as one object, from the chat list and groups to
 * messages, files on their way and shares from other apps. Most entries are finished strings that
 * a screen shows as they stand. The two entries that depend on a number are functions, and they
 * build their text anew at every call. One of them leaves the choice between its wordings to
 * plural, the other has a single wording for any count. Nothing here keeps state or has to be
 * called in an order; the names of the entries are what ties the object to the code that uses it.
 */
import { plural } from '#l10n/texts.ts'

/**
 * An entry's name is part of the contract, not only its words. afterFailure writes
 * 'chat.pdf_upload_stuck' into a row's lastError, so that name has to change in both places at
 * once. Names with a dot need their quotes and are read with brackets, not as nested objects. The
 * {n} in 'pdf.pages_many' is ordinary text, not a template: whoever shows it has to put the number
 * in, so that 3 gives "3 pages". The long group descriptions carry their line breaks and bullets
 * within the string, so they read as lists only where line breaks are kept.
 */
export default {
  // Chat list
  searchShopsAndChats: 'Search shops and chats',
  allChats: 'All chats',
  unread: 'Unread',
  shopGroups: 'Shop groups',
  teamConversations: 'Team conversations',
  noConversations: 'No conversations found',
  tryDifferentName: 'Try a different name or clear your filters.',
  clearFilters: 'Clear filters',
  allCaughtUp: 'You’re all caught up',
  noUnread: 'No unread conversations in this view.',
  chatsDidNotLoad: 'Could not load chats. Try again.',
  newMessages: 'New messages ↓',
  newChat: 'New chat',
  chatDidNotOpen: 'Could not open the chat. Try again.',

  // Members
  you: 'You',
  members: 'Members',
  teamMembers: 'Team members',
  groupMember: 'Group member',
  admin: 'Admin',
  contactInfo: 'Contact info',
  message: 'Message',
  searchMembers: 'Search members',
  searchByName: 'Search by name',
  searchNameOrPhone: 'Search name or phone',
  noMembersFound: 'No team members found',
  noEligibleMembers: 'No eligible team members found.',
  membersDidNotLoad: 'Could not load team members. Try again.',
  selectAllShown: 'Select all shown',
  nothingSelected: 'Nothing selected yet',
  clear: 'Clear',
  // The number stands behind a colon, so the words before it stay the same for any count and no
  // plural form has to be chosen: 3 gives "Salesmen in this group: 3." and 1 gives "Salesmen in
  // this group: 1." The count is not checked. With 0 the text would still announce that they will
  // be removed, so it makes sense only where at least one salesman is in the group. The second
  // sentence speaks of what saving does, so it must change along with that.
  salesmenInGroup: (count: number) => `Salesmen in this group: ${count}. They will be removed when you save.`,
  salesmenNotListed: 'Salesmen work only in their own shop group, so they are not listed here.',

  // Making and changing a group
  newGroup: 'New group',
  createGroup: 'Create group',
  groupName: 'Group name',
  groupType: 'Group type',
  privateChat: 'Private chat',
  privateChatExplained:
    'Only selected members can access this chat. Messages here do not create sales or payment entries.',
  groupOfSelected: 'Group with selected team members',
  editGroup: 'Edit group and members',
  groupNotSaved: 'Could not save this group. Check access and try again.',

  // Teams
  operationalTeam: 'Operational team',
  teamName: 'Team or area name',
  chooseTeamsWork: 'Choose the shops and members this team works with.',
  selectedShops: 'Selected shops',
  scope: 'Scope',
  cluster: 'Cluster',
  zone: 'Zone',
  city: 'City',
  company: 'Company',
  workflow: 'Workflow',
  accountsAndPayments: 'Accounts / Payments',
  teamDiscussion: 'Team discussion',

  // What a group is for
  dailyWorkDescription: 'Group description · Daily work',
  bankDepositGroup:
    'Bank deposits — management team only\n• Share the bank deposit slip or receipt after depositing collected cash.\n• Include collector, deposit date, exact amount, bank and reference.\n• Identify each shop covered by a shared deposit.\n• Share one receipt per deposit and reply to it for corrections.\n• Manager, Assistant Manager, Executive and Admin/Owner may be members. Salesmen are not members.',
  cashGroup:
    'Cash\n• Record who handed over cash and who collected it, with date, shop and amount.\n• Report the cash still held by each collector and any difference.\n• Attach the related receipt or explanation.\n• Share bank-deposit evidence in the team’s Bank Deposit or Accounts / Payments group.',
  accountsGroup:
    'Accounts / Payments\n• Cash handover: who gave it, who collected it, date and amount.\n• Bank deposit: collector, date, amount, bank and deposit slip/reference.\n• Vendor or utility payment: payee, bill/reference, date, amount, payment method and receipt.\n• Identify the shop, or explain how a shared payment covers several shops.\n• Share each payment receipt once; link it to its bill. State whose cash balance you are reporting and for which date.',
  teamGroup:
    'Team discussion — management team only\n• Share shop-wise stock demand, brand, pack size and quantity.\n• Share vendor-payment receipts with payee, amount, date and bill/reference.\n• Coordinate orders, deliveries, utility bills and management work.\n• Manager, Assistant Manager, Executive and Admin/Owner may be members. Salesmen are not members.',
  shopGroup:
    'Shop operations\n• Share the daily sales sheet with its business date.\n• Share this shop’s purchase bills and purchase images.\n• Record night cash, counted cash and cash handover with date and amount.\n• Keep this shop’s financial ledger, corrections and supporting documents together.\n• Reply to the original record when explaining a correction.',

  // Group details
  groupInfo: 'Group info',
  groupDetails: 'Group details',
  groupDetailsDidNotLoad: 'Could not load group details. Try again.',
  muteNotifications: 'Mute notifications',
  changeGroupPhoto: 'Change group photo',
  removeGroupPhoto: 'Remove group photo',
  groupPhotoRemoved: 'Group photo removed',
  groupPhotoUpdated: 'Group photo updated for everyone',
  groupPhotoNotUpdated: 'Could not update the group photo. Try again.',
  whoChangesGroupPhoto: 'Only owners and managers can change the group photo.',
  noGroupPhotosYet: 'Group photos are not available yet.',
  groupPhotoJustChanged: 'Someone else just changed the group photo. Check it and try again.',
  photoFormats: 'Choose a JPG, PNG or WebP photo.',
  photoTooLarge: 'This photo is too large. Choose a smaller photo.',
  noCamera: 'Camera is not available.',

  // Access to a group
  grantGroupAccess: 'Grant group access',
  removeGroupAccess: 'Remove group access',
  assistantAccess: 'Assistant Manager group access',
  groupAccessMissing: 'Group access is not available. Ask your manager to check membership.',
  reasonForChange: 'Reason for this change',
  changeNotConfirmed: 'Could not confirm this change. Retry the same request or refresh the list.',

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
