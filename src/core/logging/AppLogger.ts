import { PrivacyFilter } from './PrivacyFilter.ts'

const asText = (error: unknown) => (error instanceof Error ? (error.stack ?? String(error)) : String(error))

/** Tells developers in the console what went wrong. Nothing of it is stored. */
export const AppLogger = {
  error(message: string, error?: unknown): void {
    const text = error === undefined ? message : `${message}\n${asText(error)}`
    console.error(PrivacyFilter.sanitizeMessage(text))
  },

  logException(context: string, exception: unknown, data: Readonly<Record<string, unknown>> = {}): void {
    const details = Object.entries(PrivacyFilter.sanitizeMap(data)).map(([key, value]) => `  ${key}: ${value}\n`)
    const more = details.length > 0 ? `\nAdditional Data:\n${details.join('')}` : ''
    AppLogger.error(`Exception in ${context}\nException: ${exception}${more}`, exception)
  },
}
