/**
 * The English texts for booking a purchase: saving it, a save that is in doubt, and a missing
 * vendor. The other languages here are checked against this object's type, so a key changed here
 * has to change in each of them. Names in braces, such as {shop}, are placeholders.
 */
export default {
  submitAgain: 'Submit it again: it will not be saved twice.',
  'purchase.receipt_unverified':
    'Save status is unconfirmed: {shop} · {date}. Check purchase history before submitting again.',
  'purchase.checkpoint_failed':
    'This review could not be saved on this device. Keep this screen open and retry saving. Do not submit the purchase again.',
  'purchase.check_history': 'Check purchase history',
  'purchase.retry_checkpoint': 'Retry saving draft',
  'purchase.vendor_missing': 'Vendor not in your list',
  'purchase.create': 'Create',
  'purchase.create_vendor': 'Create vendor',
  'purchase.vendor_name': 'Name',
  'purchase.vendor_phone': 'Phone',
  'purchase.vendor_address': 'Address',
  'purchase.save': 'Save',
  'purchase.vendor_created': 'Vendor created',
  'purchase.vendor_linked': 'Linked to existing vendor',
  'purchase.save_failed': 'Could not save',
}
