import { type ComponentType, lazy } from 'react'

type PageFile = { default: ComponentType }

const files = import.meta.glob<PageFile>('/src/**/*.gallery.tsx')

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1, -'.gallery.tsx'.length)

/** Every `Name.gallery.tsx` of the app under its name. A page loads when it is opened. */
export const galleryPages: ReadonlyMap<string, ComponentType> = new Map(
  Object.entries(files)
    .map(([path, load]) => [nameOf(path), lazy(load)] as const)
    .sort(([a], [b]) => a.localeCompare(b)),
)

/** `Name.older.gallery.tsx` stands on the page "Older screens" alone, as "Name.older". */
export const isOlder = (page: string): boolean => page.endsWith('.older')

/** The names of the others, under the subject that their files belong to: "kit", "money", "classic" … */
export const pagesBySubject: ReadonlyMap<string, string[]> = new Map(
  [...Map.groupBy(Object.keys(files).sort(), (path) => /^\/src\/(?:features\/)?([^/]+)/.exec(path)![1]!)].map(
    ([subject, paths]) => [subject, paths.map(nameOf).filter((page) => !isOlder(page))],
  ),
)
