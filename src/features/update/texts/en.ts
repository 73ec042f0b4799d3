/**
 * The English words of the update prompts, and the type that the other languages' files are
 * checked against.
 */
export default {
  newerNeeded: (installed: string, latest: string) =>
    `A newer build of Brevanto is required to continue. You're on ${installed}; latest is ${latest}.`,
  whatsNew: "What's new",
  'sdui.update.banner': 'A new version of Brevanto is ready.',
  'sdui.update.btn': 'Update',
  'sdui.update.later': 'Later',
  'sdui.update.open_failed': 'The update could not be opened. Open {pata} in your browser.',
}
