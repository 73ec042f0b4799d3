import type { PrivacyFilter } from './PrivacyFilter.ts'

const asText = (error: unknown) => (error instanceof Error ? (error.stack ?? String(error)) : String(error))

/** Tells developers in the console what went wrong. Nothing of it is stored. */
export const AppLogger = {
  error(message: string, error?: unknown): void {
    void write(() => (error === undefined ? message : `${message}\n${asText(error)}`))
  },

  logException(context: string, exception: unknown, data: Readonly<Record<string, unknown>> = {}): void {
    void write(({ sanitizeMap }) => {
      const details = Object.entries(sanitizeMap(data)).map(([key, value]) => `  ${key}: ${value}\n`)
      const more = details.length > 0 ? `\nAdditional Data:\n${details.join('')}` : ''
      return `Exception in ${context}\nException: ${exception}${more}\n${asText(exception)}`
    })
  },
}

/** The filter is large, and most starts have nothing to tell. */
async function write(textOf: (filter: typeof PrivacyFilter) => string) {
  try {
    const { PrivacyFilter: filter } = await import('./PrivacyFilter.ts')
    console.error(filter.sanitizeMessage(textOf(filter)))
  } catch {
    // Without a network the filter may be missing, and nothing is written unfiltered.
    console.error('Something went wrong that can’t be told now')
  }
}
