/** Between two pieces of long work: a tap or a frame that waits comes first. */
export const nextTask = (): Promise<void> => new Promise((go) => setTimeout(go))
