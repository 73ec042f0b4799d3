import type { LogLevel } from '#core/logging/DebugLogService.ts'

/** A badge says less than a filter: "WARN". */
export const LEVELS: Readonly<Record<LogLevel, { readonly badge: string; readonly tone: string }>> = {
  debug: { badge: 'DEBUG', tone: 'var(--ink-soft)' },
  info: { badge: 'INFO', tone: 'var(--blue)' },
  warning: { badge: 'WARN', tone: 'var(--orange)' },
  error: { badge: 'ERROR', tone: 'var(--red)' },
  success: { badge: 'SUCCESS', tone: 'var(--green)' },
}
