/**
 * English words for bank deposits, whose shape the other languages must match.
 */
export default {
  slipNumber: 'Slip number',
  note: 'Note',
  cannotSee: "Your account can't see bank deposits — ask the owner",
  slipNotLoaded: 'The slip photo could not be loaded',
  sent: (amount: string) => `Deposit of ${amount} sent. The manager approves it next.`,
}
