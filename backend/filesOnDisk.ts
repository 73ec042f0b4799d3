import { globSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'

/** All files in this folder and below whose names end so: ".area.ts". */
export async function filesOnDisk<File>(ending: string): Promise<Record<string, File>> {
  const here = import.meta.dirname
  const paths = globSync(`**/*${ending}`, { cwd: here })
  const load = async (path: string) => [path, await import(pathToFileURL(join(here, path)).href)] as const
  return Object.fromEntries(await Promise.all(paths.map(load)))
}
