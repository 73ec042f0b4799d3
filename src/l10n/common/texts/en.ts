export default {
  retry: 'Retry',
  cancel: 'Cancel',
  close: 'Close',
}
