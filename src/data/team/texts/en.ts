/**
 * Holds the English wording for the team: roles, adding staff, changing people and access to a
 * group. Most entries are fixed strings; those that need a name, a reason or a field label are
 * functions that build the sentence on each call. They put their argument in as it comes, without
 * trimming or a fallback, so an empty one leaves a gap in the sentence.
 */
export default {
  // People and roles
  teamAndStaff: 'Team · staff',
  role: 'Role',
  assistantManagerRole: 'Assistant manager',
  takesCash: 'Takes cash, bank deposit',
  approvesAndCloses: 'Approvals, day close',
  worksEverywhere: 'This role works across all shops.',
  noOneYet: 'No one in the team yet. Add staff below.',
  openTeam: 'Open team',
  signInWithHigherRole: 'Sign in with a Manager, Admin or Owner account.',

  // Adding staff
  addStaff: 'Add staff',
  verifyAndAddStaff: 'Verify and add staff',
  verifyAndAdd: 'Verify and add',
  sendOtp: 'Send OTP',
  mobileNumberRule: 'Enter a 10-digit mobile number starting with 6, 7, 8 or 9',
  hasAccountAlready:
    'This person already has an account. Verify their phone to add them here. Their existing company and ownership will stay unchanged.',
  holderAgrees: 'The phone holder agrees to join this company.',
  openOnNextSignIn: 'Open this company on their next app sign-in',
  staffAdded: 'Staff added. They can sign out and sign in on their installed app.',
  // The name stands bare here and in the next sentence, while the sentences about changing people
  // set it between « and ».
  addedToTeam: (name: string) => `${name} added to the team`,
  willSignInWithOtp: (name: string) => `${name} will sign in with an OTP on this number.`,
  oneShopForExecutive: 'Choose at least one shop for the executive',
  oneShopForSalesman: 'Choose one shop for the salesman',
  cannotAddStaff: "Your account can't add staff — ask the owner",
  staffNotAdded: 'Could not add staff. Request a fresh OTP and try again.',
  notAddedNow: 'Could not add right now — please try again in a little while',
  // The reason ends the sentence and nothing follows it, so it has to bring its own full stop if
  // one is wanted.
  notAddedBecause: (reason: string) => `Could not add: ${reason}`,

  // Changing people
  saveChanges: 'Save changes',
  inactive: 'Inactive',
  deactivate: 'Deactivate',
  activateAgain: 'Activate again',
  removeFromTeam: 'Remove from team',
  // This and the next three tell of something that has happened; the ones that begin with ask put
  // the question beforehand.
  removedFromTeam: (name: string) => `«${name}» removed from the team`,
  activeAgain: (name: string) => `«${name}» active again`,
  deactivated: (name: string) => `«${name}» deactivated`,
  updated: (name: string) => `«${name}» updated`,
  // Removing takes the person off the list, which deactivating doesn't say of itself. Keep the two
  // questions apart, as they promise different things.
  askRemove: (name: string) =>
    `Remove «${name}» from the team? They will not be able to log in and will leave this list. Their past records stay.`,
  askActivate: (name: string) => `Activate «${name}» again? They will be able to log in with an OTP on their number.`,
  // Says that the step can be taken back, which the question about removing leaves out.
  askDeactivate: (name: string) =>
    `Deactivate «${name}»? They will not be able to log in. Their past records stay, and you can activate them again later.`,
  // Takes the label as the reader sees it, not a key of the request: given 'Role', it reads «Role»
  // doesn't look right — check it and try again.
  fieldLooksWrong: (field: string) => `«${field}» doesn't look right — check it and try again`,
  // For a field left empty, where the one above is for a value that was filled in but not
  // accepted.
  fieldNeeded: (field: string) => `«${field}» is required — please fill it`,
  changeNotAllowed: "This change can't be made from your account",
  onlyOwnerCanChange: 'Their role is equal to or above yours — only the owner can change them.',
  thisIsYou: 'This is you — your own account cannot be deactivated or removed here.',
  numberInUse: 'This number is already on an account — use another number or contact support',

  // Access to a group
  hasGroupAccess: 'Has group access',
  noGroupAccess: 'No group access',
  groupAccessExplained:
    'Controls this group’s messages, day reports and cash count. Stock and Sales access follow the staff role.',
  createAssistantFirst: 'Create an Assistant Manager in Team, then return here to grant group access.',
  groupAccessUpdated: 'Group access updated.',
  groupChanged: 'Group changed. Review the refreshed list and try again.',
  cannotChangeAccess: 'You cannot change access to this group.',
}
