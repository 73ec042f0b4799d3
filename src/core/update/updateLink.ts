/** The links that may renew the app. Whatever else a server or a file names is never opened. */
interface UpdateSources {
  /** The app's id in the phone's store. */
  readonly storeId: string
  /** Where the maker keeps packages to download, in small letters. */
  readonly downloadHosts: readonly string[]
}

const STORE = /^(market:\/\/details|https:\/\/play\.google\.com\/store\/apps\/details)\?([\w.=&-]+)$/
const DOWNLOADS = '/app/downloads/'
const UNIVERSAL = /^(\/app\/downloads\/brevanto(?:-\d+\.\d+\.\d+-\d+)?)(?:-universal)?\.apk$/

/** The link as it may be opened, or nothing. It decides on the text as it came, before anything in it is decoded. */
export function trustedUpdateUri(text: string, sources = updateSources, abiName = ''): string | undefined {
  const link = text.trim()
  return storeLink(link, sources) ?? downloadLink(link, sources, abiName)
}

const updateSources: UpdateSources = {
  storeId: __STORE_ID__,
  downloadHosts: __DOWNLOAD_HOSTS__,
}

function storeLink(link: string, { storeId }: UpdateSources): string | undefined {
  const [, page, query] = STORE.exec(link) ?? []
  if (!page || !query) return undefined
  const fields = query.split('&').map((field) => field.split('='))
  const valuesOf = (wanted: string) => fields.filter(([name]) => name === wanted)
  const [ids, languages] = [valuesOf('id'), valuesOf('hl')]
  const isExact = ids.length === 1 && languages.length <= 1 && ids.length + languages.length === fields.length
  if (!isExact || fields.some((field) => field.length !== 2) || ids[0]?.[1] !== storeId) return undefined
  return `${page}?id=${storeId}${languages[0] ? `&hl=${languages[0][1]}` : ''}`
}

function downloadLink(link: string, { downloadHosts }: UpdateSources, abiName: string): string | undefined {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: a browser drops some of them silently, and reads another link
  if (/[\x00-\x20\x7f#]/.test(link)) return undefined
  const [, host = '', path = '', query = ''] = /^https:\/\/([^/?#]*)([^?]*)(.*)$/i.exec(link) ?? []
  if (!downloadHosts.includes(host.toLowerCase()) || !path.startsWith(DOWNLOADS)) return undefined
  const names = path.slice(1).split('/')
  if (/[%\\]/.test(path) || names.some((name) => ['', '.', '..'].includes(name))) return undefined
  const forPhone = abiName === 'armeabi-v7a' ? path.replace(UNIVERSAL, '$1-armv7.apk') : path
  return `https://${host.toLowerCase()}${forPhone}${query}`
}
