/** Small choices of this phone, read at once. What must survive a flat battery lies in boxes or secrets. */
export interface Preferences {
  getString(key: string): string | undefined
  getString(key: string, fallback: string): string
  containsKey(key: string): boolean
  keys(): readonly string[]
  /** false when the store refused; never throws. */
  setString(key: string, value: string): boolean
  remove(key: string): boolean
}
