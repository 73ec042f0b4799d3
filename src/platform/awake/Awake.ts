/** Keeps the screen on until the answer is called. Where the phone can't, nothing happens. */
export type Awake = () => () => void
