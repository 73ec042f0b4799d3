import type { ChatMessage } from '../ChatMessage.ts'

const STARTS = ['SUCHNA:', 'SOOCHNA:', 'SYSTEM:', 'PARCHA:', '[SYSTEM]', 'सूचना:']

/** Whether a message speaks for the system, also one that an older server posted in a person's name. */
export function isSystemLike({ kind, body }: Pick<ChatMessage, 'kind' | 'body'>): boolean {
  const text = body.trim()
  return kind === 'system' || STARTS.some((start) => text.toUpperCase().startsWith(start)) || /^Q\d+\s+·/.test(text)
}
