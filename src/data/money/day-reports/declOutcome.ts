export type DeclOutcome =
  | 'recorded'
  | 'versionConflict'
  | 'invalid'
  | 'forbidden'
  | 'notAvailable'
  | 'conflict'
  /** Nobody knows whether the server has it. */
  | 'uncertain'
  /** The session has changed since the user tapped: the report isn't for whoever is signed in now. */
  | 'sessionChanged'

const OUTCOMES: Readonly<Record<number, DeclOutcome>> = {
  400: 'invalid',
  422: 'invalid',
  401: 'forbidden',
  403: 'forbidden',
  404: 'notAvailable',
  405: 'notAvailable',
  501: 'notAvailable',
  409: 'conflict',
}

/** What has become of a report that the server didn't accept. */
export function declOutcome(status: number, code?: string): DeclOutcome {
  const isOld = code === 'daily_declaration_version_conflict' || code === 'daily_declaration_stale'
  return status === 409 && isOld ? 'versionConflict' : (OUTCOMES[status] ?? 'uncertain')
}
