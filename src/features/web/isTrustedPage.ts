/** Whether a page of this address is the maker's own. The demo's pages lie beside it, on this machine. */
export function isTrustedPage(address: string): boolean {
  if (!URL.canParse(address)) return false
  const { protocol, hostname, port, username, password, origin } = new URL(address)
  if (username || password) return false
  const isDemoPage = import.meta.env.MODE !== 'production' && protocol === 'http:' && hostname === 'localhost'
  // A page of the app's own origin could reach into the app itself.
  if (isDemoPage) return origin !== globalThis.location?.origin
  return protocol === 'https:' && port === '' && __WEB_HOSTS__.includes(hostname)
}
