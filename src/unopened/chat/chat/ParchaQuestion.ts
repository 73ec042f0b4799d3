/** What the desk asks about a supplier's slip, in a text that older apps show as it is. */
export interface ParchaQuestion {
  /** "Q12"; the answer is sent as "Q12 2". */
  readonly code: string
  readonly labels: readonly [string, string]
  readonly text: string
  /** Numbered from 1 by their place, whatever stands before them in the text. */
  readonly options: readonly string[]
}

const HOW_TO_ANSWER = 'जवाब ऐसे दें'

/** undefined: the text is no such question, and stands as it was written. */
export function readParchaQuestion(body: string): ParchaQuestion | undefined {
  if (!/^Q\d+\s+·/.test(body)) return undefined
  const [head, ...lines] = body.split('\n')
  const [code, first, second] = head!.split('·').map((part) => part.trim())
  if (code === undefined || first === undefined || second === undefined) return undefined
  const options: string[] = []
  const text: string[] = []
  for (const line of lines) {
    const option = /^\d+\)\s*(.+)$/.exec(line)
    if (option) options.push(option[1]!.trim())
    else if (!line.includes(HOW_TO_ANSWER) && line.trim()) text.push(line.trim())
  }
  return options.length < 2 ? undefined : { code, labels: [first, second], text: text.join(' '), options }
}

/** "q12 - 3" answers Q12 with its third option. */
export function readParchaAnswer(text: string): { readonly code: string; readonly option: number } | undefined {
  const [, code, digits] = /^(Q\d+)[\s\-.:)]+(\d+)$/i.exec(text.trim()) ?? []
  const option = Number(digits)
  return code && Number.isSafeInteger(option) ? { code: code.toUpperCase(), option } : undefined
}
