/** One of the words that the app knows, whatever its case, else the usual one. */
export function knownWord<Word extends string>(
  words: Readonly<Record<Word, unknown>>,
  text: string | undefined,
  usual: NoInfer<Word>,
): Word {
  const said = text?.toLowerCase()
  return (Object.keys(words) as Word[]).find((word) => word.toLowerCase() === said) ?? usual
}
