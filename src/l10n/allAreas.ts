import type { TextArea } from './texts.ts'

type Handles = Readonly<Record<string, TextArea<unknown>>>

/** For the gallery and the tests. The app itself has only what its screens say. */
export const allAreas = Object.values(import.meta.glob<Handles>('/src/**/texts/index.ts', { eager: true }))
  .flatMap((handles) => Object.values(handles))
  .map(({ name }) => name)
