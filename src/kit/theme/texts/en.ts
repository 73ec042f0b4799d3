/**
 * English status names, whose type the other languages are checked against.
 */
export default {
  approved: 'Approved',
  pending: 'Pending',
  rejected: 'Rejected',
  draft: 'Draft',
  completed: 'Completed',
  running: 'In progress',
  cancelled: 'Cancelled',
  missed: 'Missed',
  other: 'Recorded',
}
