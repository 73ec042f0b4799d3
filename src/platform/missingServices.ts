/**
 * What this browser doesn't give, though the app can't keep anything safe without it. Most often the address is at
 * fault: browsers offer all of this on https and localhost only.
 */
export function missingServices(): string[] {
  const needed = {
    encryption: globalThis.crypto?.subtle,
    files: globalThis.FileSystemFileHandle?.prototype.createWritable,
    locks: navigator.locks,
    database: globalThis.indexedDB,
  }
  return Object.entries(needed).flatMap(([name, service]) => (service ? [] : [name]))
}
