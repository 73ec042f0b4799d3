/** The server sent something else than agreed. Names the place, never the value: it may be private. */
export class WrongJson extends Error {
  override readonly name = 'WrongJson'

  constructor(key: string, wanted: string, found: unknown) {
    super(
      `${key}: ${wanted} expected, ${found === null ? 'null' : Array.isArray(found) ? 'a list' : typeof found} found`,
    )
  }
}
