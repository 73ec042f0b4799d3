import type { NewMessage } from '../chat/Group.ts'

interface Card {
  readonly versions: Readonly<Record<string, { readonly text: string }>>
}

/** What becomes of a source question once the desk has its answer: nothing is left to choose. */
export function resolvedQuestion({ metadata = {}, ...question }: NewMessage): NewMessage {
  const card = metadata.source_question_card as Card | undefined
  const copies = Object.entries(card?.versions ?? {}).map(([tag, { text }]) => [tag, { text, choices: [] }])
  const closed = card && { source_question_card: { ...card, state: 'resolved', versions: Object.fromEntries(copies) } }
  return { ...question, metadata: { ...metadata, needs_input: false, ...closed } }
}
