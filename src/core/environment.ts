export type Environment = 'production' | 'staging' | 'development'

/** A word that nobody knows means a developer's build: such a build sends nothing. */
export function readEnvironment(word: string): Environment {
  const known = word.toLowerCase()
  if (known === 'production' || known === 'prod') return 'production'
  return known === 'staging' || known === 'stage' ? 'staging' : 'development'
}

/** Only there may errors and figures about the app's use leave the phone. */
export const isCollecting = (environment = readEnvironment(__ENVIRONMENT__)): boolean => environment !== 'development'
