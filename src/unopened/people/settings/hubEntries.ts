/*
 * Holds the entries of the older settings page in three fixed lists and filters them by role. Each
 * entry carries its own rule, and hubEntries runs that rule against the given role. The types of
 * the ids are drawn from the lists, so other tables can be keyed by them.
 */
import { runsTheShop } from '#core/access/permissions.ts'

type Rule = (role: string) => boolean

const everyone: Rule = () => true
/**
 * Ignores case, so "Salesman" is shut out too, while an empty or unknown role passes.
 */
const notSalesman: Rule = (role) => role.toLowerCase() !== 'salesman'
/** Letter for letter, so that "Admin" sees none of these. */
const exactly =
  (...roles: string[]): Rule =>
  (role) =>
    roles.includes(role)

/**
 * Id is generic so that each id keeps its literal type. As a plain string it would turn HubEntryId
 * into string, and a table keyed by it could miss an entry unnoticed.
 */
const entry = <Id extends string>(id: Id, title: string, sub: string, isFor: Rule = everyone) => ({
  id,
  title,
  sub,
  isFor,
})

/** In the order in which they stand there. */
const GENERAL = [
  entry('shops', 'दुकानें', 'दुकान जोड़िए या उनकी जानकारी बदलिए', notSalesman),
  entry('users', 'User Management', 'Manage users and their roles', exactly('owner', 'admin', 'manager')),
  entry('expenseHeaders', 'Expense Headers', 'Manage expense categories for daily sales', runsTheShop),
  entry('stockSetup', 'AI Stock Setup', 'Set opening stock from register photo using AI'),
  entry('brandShortcuts', 'Brand Shortcuts', 'Manage tenant + shop alias mappings the AI uses to match brands'),
  entry('vendors', 'Godam Management', 'Manage godams and track payments', notSalesman),
  entry('bankAccounts', 'Bank Accounts', 'Manage bank accounts for deposits', runsTheShop),
  entry('expenses', 'Expenses', 'Track and manage business expenses', runsTheShop),
  entry('notifications', 'Notifications', 'Manage notification preferences'),
  entry('teamCalls', 'Team Calls', 'Call teammates and view call history'),
  entry('security', 'Security', 'Change password and security settings'),
  entry('linkedDevices', 'Linked Devices', 'Manage logged in devices'),
]

/**
 * The last two name their roles exactly, and the owner is not among them: an owner sees three
 * entries here, a manager all five.
 */
const ADVANCED = [
  entry('financeMatrix', 'Finance Matrix', 'Unified financial dashboard', notSalesman),
  entry('tips', 'Tips Management', 'Manage tips and payouts', notSalesman),
  entry('purchaReport', 'Purcha Report', 'Daily stock report with opening, receipt, sale & closing'),
  entry('physicalAudit', 'Physical Audit', 'Cash counting and inventory verification', exactly('admin', 'manager')),
  entry('theftDetection', 'Theft Detection', 'Anomaly alerts and investigations', exactly('admin', 'manager')),
]

/**
 * No rules here, so each role gets the same three.
 */
const ABOUT = [
  entry('help', 'Help & Support', 'Get help with using the app'),
  entry('debugLogs', 'Debug Logs', 'View and share app logs for troubleshooting'),
  entry('loggingDashboard', 'Logging Dashboard', 'Industrial monitoring: logs, network, sync'),
]

/**
 * Derived from the lists, so a new entry joins the union by itself.
 */
export type HubEntry = (typeof GENERAL)[number] | (typeof ADVANCED)[number] | (typeof ABOUT)[number]
export type HubEntryId = HubEntry['id']

/** What this role sees of the settings. Nobody's role is "". */
export function hubEntries(role: string) {
  // Filtering keeps the order of the list. The rule stays on the entries that are handed out, but
  // it has been applied already.
  const shown = <E extends HubEntry>(entries: readonly E[]) => entries.filter(({ isFor }) => isFor(role))
  return { general: shown(GENERAL), advanced: shown(ADVANCED), about: shown(ABOUT) }
}
