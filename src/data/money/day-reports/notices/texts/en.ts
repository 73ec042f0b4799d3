export default {
  dayReport: "Day's report",
  sentVersion: (version: number) => `Sent · version ${version}`,
  reviewed: "Day's report reviewed",
  seenByManager: 'Seen by manager',
  managerAsked: 'Manager asked a question',
}
