const AT_ONCE = 0x8000

/** Standard Base64, without a prefix and on one line. */
export async function base64Of(file: Blob): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  const letters: string[] = []
  // A call takes only so many arguments.
  for (let at = 0; at < bytes.length; at += AT_ONCE) {
    letters.push(String.fromCharCode(...bytes.subarray(at, at + AT_ONCE)))
  }
  return btoa(letters.join(''))
}
