import { ApiResponse } from '#core/server/ApiResponse.ts'

const MOST_LETTERS = 150

/** The smart sale's server says more of its inside than others do: a user reads none of that. */
export function saleAnswer<T>(answer: ApiResponse<T>): ApiResponse<T> {
  const said = answer.said?.replace(/\s+/g, ' ').trim() ?? ''
  const isCode = said.includes('::') || said.includes('()') || (said.includes('_') && said.includes('.'))
  return isCode || said.length > MOST_LETTERS
    ? new ApiResponse({ ...answer, said: undefined, reason: 'hidden' })
    : new ApiResponse({ ...answer, said })
}
