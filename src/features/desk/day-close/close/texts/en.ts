/**
 * Gives the English words for closing a day's sale; `saleCloseTexts` takes its type from this
 * object.
 */
export default {
  start: 'Choose the day to close.',
  scope: 'Sale pages and confirmed sale corrections only. Cash, UPI and expenses close separately.',
  warning: 'Confirm this sales step only. This step does not close finance.',
  closed: 'Sales closed. Finance closes separately.',
  pending: 'Sales step saved. Sale closure remains pending.',
  report: 'View sale parchas PDF',
}
