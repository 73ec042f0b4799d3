/** Prints a file as it is. false: this phone can't, and its other apps may. */
export type Print = (file: File) => Promise<boolean>
