/*
 * Holds the English words of the group screens. Most entries are plain strings, and those that
 * carry a number are functions. The shape of the object is also the type of `groupTexts`, so
 * renaming a key or turning a string into a function reaches all code that reads it. Some wordings
 * are compared in groups.test.ts, among them the one for a type that can't be changed and those
 * for the group photo, and have to change together with it.
 */
import { plural } from '#l10n/texts.ts'

/**
 * The long texts at the end are what `groupPurpose` answers. Their line breaks and bullets are
 * part of the string, so whatever shows them has to keep the breaks, or the points run together in
 * one paragraph. `accountsAndPayments` serves as the short name that `templateName` gives for that
 * template.
 */
export default {
  // Needs no plural form, as 'selected' reads the same after 1 and after 5.
  selected: (n: number) => `${n} selected`,
  // The form for many comes first and the one for a single member second: 3 gives '3 members', 1
  // gives '1 member'.
  memberCount: (n: number) => plural(n, `${n} members`, '1 member'),
  aboutGroup: 'About this group',
  showLess: 'Show less',
  muteNotChanged: 'Could not change notifications. Try again.',

  // The picture
  changeGroupPhoto: 'Change group photo',
  removeGroupPhoto: 'Remove group photo',
  groupPhotoRemoved: 'Group photo removed',
  groupPhotoUpdated: 'Group photo updated for everyone',
  groupPhotoNotUpdated: 'Could not update the group photo. Try again.',
  whoChangesGroupPhoto: 'Only owners and managers can change the group photo.',
  noGroupPhotosYet: 'Group photos are not available yet.',
  groupPhotoJustChanged: 'Someone else just changed the group photo. Check it and try again.',
  photoFormats: 'Choose a JPG, PNG or WebP photo.',

  // Access
  assistantAccess: 'Assistant Manager group access',
  grantGroupAccess: 'Grant group access',
  removeGroupAccess: 'Remove group access',
  reasonForChange: 'Reason for this change',
  changeNotConfirmed: 'Could not confirm this change. Retry the same request or refresh the list.',

  // Making and changing a group
  searchMembers: 'Search members',
  searchByName: 'Search by name',
  noEligibleMembers: 'No eligible team members found.',
  // The number stands after a colon, so the first sentence fits one salesman as well as several
  // without `plural`. The count is the form's `droppedSalesmen`: these people are already missing
  // from the selection, and saving is what takes them out of the group.
  salesmenInGroup: (count: number) => `Salesmen in this group: ${count}. They will be removed when you save.`,
  salesmenNotListed: 'Salesmen work only in their own shop group, so they are not listed here.',
  nothingSelected: 'Nothing selected yet',
  clear: 'Clear',
  selectAllShown: 'Select all shown',
  selectedShops: 'Selected shops',
  createGroup: 'Create group',
  groupName: 'Group name',
  groupType: 'Group type',
  privateChat: 'Private chat',
  privateChatExplained:
    'Only selected members can access this chat. Messages here do not create sales or payment entries.',
  editGroup: 'Edit group and members',
  groupTypeStays: 'This group has been made already. Its type can’t be changed.',
  groupNotSaved: 'Could not save this group. Check access and try again.',
  groupDetails: 'Group details',
  groupDetailsDidNotLoad: 'Could not load group details. Try again.',
  muteNotifications: 'Mute notifications',

  // Teams
  operationalTeam: 'Operational team',
  teamName: 'Team or area name',
  chooseTeamsWork: 'Choose the shops and members this team works with.',
  scope: 'Scope',
  cluster: 'Cluster',
  zone: 'Zone',
  city: 'City',
  company: 'Company',
  workflow: 'Workflow',
  accountsAndPayments: 'Accounts / Payments',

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
}
