/*
 * Finds each `*.area.ts` in its own folder or below and imports them all at once, answering the
 * modules under their relative paths.
 */
import { globSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Area } from './area.ts'

export async function areasOnDisk(): Promise<Record<string, { default: Area }>> {
  const here = import.meta.dirname
  const paths = globSync('**/*.area.ts', { cwd: here })
  const load = async (path: string) => [path, await import(pathToFileURL(join(here, path)).href)] as const
  return Object.fromEntries(await Promise.all(paths.map(load)))
}
