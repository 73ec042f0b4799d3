/**
 * The checklist's English words, whose keys the other languages must match.
 */
export default {
  undone: 'Undone',
  done: 'Done',
  viewDetails: 'View details',
  noTasks: 'No tasks here',
}
