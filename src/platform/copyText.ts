/** Whether the phone has really taken it: a browser may refuse, and a page without HTTPS can't copy at all. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}
