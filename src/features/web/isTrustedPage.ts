/** Whether a page of this address is the maker's own. The demo's pages lie beside it, on this machine. */
export function isTrustedPage(address: string): boolean {
  if (!URL.canParse(address)) return false
  const { protocol, hostname, port, username, password, origin } = new URL(address)
  // A page of the app's own origin could reach into the app itself, whatever it was granted.
  if (username || password || origin === globalThis.location?.origin) return false
  if (import.meta.env.MODE !== 'production' && protocol === 'http:' && hostname === 'localhost') return true
  return protocol === 'https:' && port === '' && __WEB_HOSTS__.includes(hostname)
}
