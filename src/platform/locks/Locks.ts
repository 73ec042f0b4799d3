/** Agreement between the windows of one phone. */
export interface Locks {
  /** Runs the step when no other window, and no other call here, holds the name. */
  exclusive<T>(name: string, step: () => Promise<T>): Promise<T>
  /** Holds the name until released or until this window goes; undefined when somebody else has it. */
  tryHold(name: string): Promise<(() => void) | undefined>
}
