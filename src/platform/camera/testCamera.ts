import type { Camera } from './Camera.ts'

/** A phone without a camera, whose picker is closed without a choice. */
export const testCamera = (given: Partial<Camera> = {}): Camera => ({
  open: async () => 'missing',
  openAs: async () => 'missing',
  chooseFiles: async () => [],
  ...given,
})
