/** Why a photo can't be shown. `status` is the server's, 401 when nobody is signed in, or `TOO_LARGE`. */
export class ReviewPhotoFailure extends Error {
  override readonly name = 'ReviewPhotoFailure'
  readonly status: number | undefined

  constructor(status?: number) {
    super(`ReviewPhotoFailure(${status ?? ''})`)
    this.status = status
  }
}

/** No phone has the memory for it, and another try changes nothing. */
const TOO_LARGE = 413

export const tooLarge = (): ReviewPhotoFailure => new ReviewPhotoFailure(TOO_LARGE)
export const isForGood = (failure: unknown): boolean =>
  failure instanceof ReviewPhotoFailure && failure.status === TOO_LARGE

const BLANKS_AND_CONTROLS = /[\0- \x7f\\]/
const REGISTER_PHOTO = /^\/api\/(inventory|sales)\/register-photos\/[^/]+$/
const CHAT_MEDIUM = /^\/api\/chat\/media\/[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}(\/thumb)?$/i

/**
 * Where a photo lies. The text itself is looked at first: a browser mends much of it silently, and the mended address
 * may lead to another server. Throws a `ReviewPhotoFailure`.
 */
export function resolveReviewPhotoUrl(server: string, text: string): URL {
  const isPlain = text !== '' && !BLANKS_AND_CONTROLS.test(text) && !text.startsWith('//') && !/[?#]/.test(text)
  if (!isPlain || /^https?:\/\/[^/]*@/i.test(text) || !URL.canParse(text, server)) throw new ReviewPhotoFailure()
  const url = new URL(text, server)
  const isOurs = url.origin === new URL(server).origin
  const isSafe = url.protocol === 'https:' || (url.protocol === 'http:' && isOurs)
  if (!isSafe || url.username || url.password || (REGISTER_PHOTO.test(url.pathname) && !isOurs)) {
    throw new ReviewPhotoFailure()
  }
  return url
}

/** Whether the address shows the same photo for ever. */
export const isImmutable = (url: URL): boolean => !/[?#]/.test(url.href) && CHAT_MEDIUM.test(url.pathname)

/** The path of a receipt's photo, from what a record keeps of it: a full address, a path or the bare key. */
export function receiptPhotoPath(reference: string): string | undefined {
  const [path = ''] = reference.trim().split(/[?#]/)
  const key = path
    .replace(/^[a-z]+:\/\/[^/]*/i, '')
    .split('/')
    .filter(Boolean)
    .at(-1)
  if (!key) return undefined
  return `/api/finance/receipts/media/${encodeURIComponent(decoded(key))}`
}

function decoded(key: string): string {
  try {
    return decodeURIComponent(key)
  } catch {
    return key
  }
}
