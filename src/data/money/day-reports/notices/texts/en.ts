/**
 * English wording of the day-report notices; index.ts builds on its type.
 */
export default {
  dayReport: "Day's report",
  sentVersion: (version: number) => `Sent · version ${version}`,
  replacedByVersion: (version: number) => `Replaced by version ${version}`,
  reviewed: "Day's report reviewed",
  seenByManager: 'Seen by manager',
  managerAsked: 'Manager asked a question',
}
