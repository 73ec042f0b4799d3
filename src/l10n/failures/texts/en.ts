/**
 * English sentences for failed calls, found in three ways. `reasonText` looks most reasons up
 * directly, so a key such as `conflict` must keep the name of its reason; for refusals without a
 * clear reason it goes by the status, through the names in `BY_STATUS`, with `other` for a status
 * not listed there. `deniedText` picks among the role sentences and passes in role names that are
 * already in the reader's language. The other languages are checked against the type of this
 * object, so a new key has to be added to them too.
 */
export default {
  // No answer, or none that can be read
  offline: 'Could not connect to server. Please check your internet connection.',
  notSent: 'No connection. Not sent — please try again.',
  timeout: 'Connection timeout. Please check your internet connection.',
  stopped: 'Request was cancelled',
  tooLarge: 'The answer of the server is too large.',
  unreadable: 'Unexpected response format',
  conflict: 'Conflict',
  changed: 'This was changed meanwhile. Close it, and look at it again.',

  // By the answer's status
  wrongInput: 'Invalid request. Please check your input and try again.',
  logInAgain: 'Session expired. Please login again.',
  notAllowed: 'Access denied. Please check your permissions.',
  notAvailable: 'Service not available. Please try again later.',
  timedOut: 'Request timed out. Please try again.',
  photosTooLarge: 'Images too large. Keep each under 10 MB.',
  tooMany: 'Too many requests. Please wait a moment and try again.',
  unavailable: 'Service temporarily unavailable. Please try again in a moment.',
  maintenance: 'Server is undergoing maintenance. Please try again later.',
  tookLong: 'Server took too long to respond. Please try again.',
  other: 'Something went wrong. Please try again.',

  // What the server says in words of its own
  accountTaken: 'Username or email already exists. Please use a different phone number.',
  phoneTaken: 'This phone number is already registered.',
  notYourShop: 'Selected shop is invalid or not accessible.',
  shopNeeded: 'Please select a shop for the salesman.',
  wrongLogin: 'Invalid username or password.',
  unauthorized: 'You are not authorized to perform this action.',
  sessionOver: 'Your session has expired. Please login again.',

  // What a role may not do
  cannotManage: (role: string, own: string) =>
    `You cannot manage ${role}s as a ${own}. You can only manage users with lower permission levels.`,
  cannotManageThis:
    "You don't have permission to manage this user. Users can only manage those with lower permission levels.",
  // Takes the role in the singular and adds the s itself: "Assistant Manager" gives "You cannot
  // delete Assistant Managers."
  cannotDelete: (role: string) => `You cannot delete ${role}s. Only administrators can delete users.`,
  cannotDeleteUsers: "You don't have permission to delete users.",
  // Used when the needed role is known; `cannotCreateUsers` stands in when it isn't.
  cannotCreate: (role: string) =>
    `You cannot create users with the ${role} role. You can only assign roles below your own level.`,
  cannotCreateUsers: "You don't have permission to create users with this role.",
  tenantsRestricted: 'Tenant management is restricted to SaaS administrators only.',
  shopsRestricted: 'You need administrator access to manage shops.',
  moneyRestricted: 'Financial operations require Assistant Manager level or above.',
  noPermission:
    "You don't have permission to perform this action. Please contact your administrator if you believe this is an error.",
  // For when the reader's own role is unknown.
  roleNeeded: (role: string) => `This action requires ${role} access or higher.`,
  // Both are plain strings, so swapped arguments would compile and name the wrong role as the
  // reader's: needed first, own second.
  otherRoleNeeded: (role: string, own: string) =>
    `This action requires ${role} access. You are currently logged in as ${own}.`,
}
