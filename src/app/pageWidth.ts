const WIDE = new Set(['/home', '/v2/home'])
const MEDIUM = new Set(['/bank-accounts', '/vendors', '/v2/team'])

/** How wide, in CSS pixels, the column of a page may grow on a large screen. */
export function pageWidth(path: string): 1200 | 960 | 480 | 720 {
  if (WIDE.has(path)) return 1200
  if (MEDIUM.has(path)) return 960
  return /login|registration|^\/splash$/.test(path) ? 480 : 720
}
