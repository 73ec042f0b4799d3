import { type ApiResponse, asObject } from '#core/server/ApiResponse.ts'

/**
 * Why the server refuses something about cash. It says so in codes or in words, and puts them in different places for a
 * conflict, a refusal and an ended session.
 */
export function heardIn({ said: told, code, data, body, errors }: ApiResponse) {
  const bodies = [data, body, errors?.server_body].map(asObject).filter((one) => one !== undefined)
  const parts = bodies.flatMap((one) => [one, asObject(one.error) ?? {}])
  const isCode = (wanted: string) => code === wanted || parts.some((part) => part.code === wanted)
  const said = [told, errors?.raw_error, ...parts.flatMap(({ error, message }) => [error, message])]
    .filter((text) => typeof text === 'string')
    .map((text) => text.trim().toLowerCase())
  const says = (...words: string[]) => said.some((text) => words.every((word) => text.includes(word)))
  return { isCode, said, says, lacksCash: isCode('cash_insufficient') || says('insufficient') || says('balance') }
}
