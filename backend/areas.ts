import type { Area } from './area.ts'

type AreaFile = { default: Area }

// Vite's tests know the glob, plain Node has the folder itself.
const found: Record<string, AreaFile> = import.meta.env
  ? import.meta.glob<AreaFile>('./**/*.area.ts', { eager: true })
  : await (await import('./filesOnDisk.ts')).filesOnDisk<AreaFile>('.area.ts')

export const areas: readonly Area[] = Object.keys(found)
  .sort()
  .map((path) => found[path]!.default)
