/**
 * The English words for counting cash, whose type is also the measure for the other languages.
 */
export default {
  'count.saving': 'Saving draft…',
  'count.storage_error': 'Could not retain the draft on this device. Keep this screen open and retry.',
  'count.saved': 'Count recorded in this group',
  'count.invalid': 'Enter whole note counts from 0 to 999999. Use zero only for a confirmed zero count.',
  'count.receipt': 'Receipt',
  'count.recorded_at': 'Recorded at',
  'count.group': 'Choose this shop’s group',
  'count.no_group': 'No authorized cash-count group is available for this shop.',

  // A count of another day that lies on the phone
  notSentYet: (day: string) => `The count of ${day} isn't sent yet`,
  goOnWithIt: 'Go on with it',
  // The day comes in as a finished label from formatDayLabel, not as an IsoDay, so it is only put
  // in place.
  countDay: (day: string) => `Count ${day}`,
}
