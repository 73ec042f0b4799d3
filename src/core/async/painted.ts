import { nextTask } from './nextTask.ts'

/** Ends when what was drawn last is on the screen. Where nothing is drawn it ends soon. */
export const painted = (): Promise<void> =>
  new Promise((seen) => {
    if ('requestAnimationFrame' in globalThis) requestAnimationFrame(() => setTimeout(seen))
    else setTimeout(seen)
  })

/** The same for work that goes on in a hidden app, which has no pictures to wait for. */
export const nextPicture = (): Promise<void> => (document.hidden ? nextTask() : painted())
